import { Placeholder } from '@/components/frame/Placeholder';

export default function AppearanceScreen() {
  return <Placeholder title="settings.appearance" />;
}
