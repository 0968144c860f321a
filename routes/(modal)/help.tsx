import { Placeholder } from '@/components/frame/Placeholder';

export default function HelpScreen() {
  return <Placeholder title="dom_tabs.user_guide" />;
}
