import { Placeholder } from '@/components/frame/Placeholder';

export default function SupportScreen() {
  return <Placeholder title="dom_tabs.online_support" />;
}
