import { Placeholder } from '@/components/frame/Placeholder';

export default function RealnameScreen() {
  return <Placeholder title="dom_tabs.realname_title" />;
}
