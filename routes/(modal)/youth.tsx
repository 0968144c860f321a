import { Placeholder } from '@/components/frame/Placeholder';

export default function YouthModeScreen() {
  return <Placeholder title="dom_tabs.youth_mode" />;
}
