import { Placeholder } from '@/components/frame/Placeholder';

export default function BotChatScreen() {
  return <Placeholder title="tabs.tutor" />;
}
