import { Placeholder } from '@/components/frame/Placeholder';

export default function AboutScreen() {
  return <Placeholder title="dom_tabs.about_app" />;
}
