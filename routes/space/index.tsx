import { Placeholder } from '@/components/frame/Placeholder';

export default function LearningSpaceScreen() {
  return <Placeholder title="space.title" />;
}
