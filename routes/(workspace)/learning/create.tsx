import { Placeholder } from '@/components/frame/Placeholder';

export default function LearningCreate() {
  return <Placeholder title="learning.create_title" />;
}
