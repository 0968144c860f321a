import { Placeholder } from '@/components/frame/Placeholder';

export default function PracticeSessionScreen() {
  return <Placeholder title="practice.title" />;
}
