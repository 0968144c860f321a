import { Placeholder } from '@/components/frame/Placeholder';

export default function MemoryDetailScreen() {
  return <Placeholder title="memory.title" />;
}
