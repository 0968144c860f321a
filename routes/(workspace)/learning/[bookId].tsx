import { Placeholder } from '@/components/frame/Placeholder';

export default function LearningDetail() {
  return <Placeholder title="learning.title" />;
}
