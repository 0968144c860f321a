import { Placeholder } from '@/components/frame/Placeholder';

export default function SettingsScreen() {
  return <Placeholder title="common.settings" />;
}
