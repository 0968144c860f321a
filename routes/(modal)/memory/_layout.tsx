import { PlainStack } from '@/components/frame/PlainStack';

export default function MemoryLayout() {
  return <PlainStack />;
}
