import { PlainStack } from '@/components/frame/PlainStack';

export default function LessonsLayout() {
  return <PlainStack />;
}
