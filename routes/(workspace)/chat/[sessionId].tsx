import { Placeholder } from '@/components/frame/Placeholder';

export default function ChatScreen() {
  return <Placeholder title="common.chat" />;
}
