import { Placeholder } from '@/components/frame/Placeholder';

export default function MemoryScreen() {
  return <Placeholder title="memory.title" />;
}
