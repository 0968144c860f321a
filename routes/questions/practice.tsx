import { Placeholder } from '@/components/frame/Placeholder';

export default function PracticeHomeScreen() {
  return <Placeholder title="practice.title" />;
}
