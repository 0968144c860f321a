import { Placeholder } from '@/components/frame/Placeholder';

export default function BindWeChatScreen() {
  return <Placeholder title="dom_safety.wechat.title" />;
}
