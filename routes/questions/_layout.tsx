import { PlainStack } from '@/components/frame/PlainStack';

export default function QuestionsLayout() {
  return <PlainStack />;
}
