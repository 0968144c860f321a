import { Placeholder } from '@/components/frame/Placeholder';

export default function HomeScreen() {
  return <Placeholder title="tabs.home" isTab />;
}
