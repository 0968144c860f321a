import { Placeholder } from '@/components/frame/Placeholder';

export default function QuestionsScreen() {
  return <Placeholder title="questions.title" />;
}
