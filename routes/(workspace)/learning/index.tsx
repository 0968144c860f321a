import { Placeholder } from '@/components/frame/Placeholder';

export default function LearningIndex() {
  return <Placeholder title="learning.title" />;
}
