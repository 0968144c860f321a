import { Placeholder } from '@/components/frame/Placeholder';

export default function MemoryManageScreen() {
  return <Placeholder title="profile.memory_manage" />;
}
