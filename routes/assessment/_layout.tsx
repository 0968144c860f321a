import { PlainStack } from '@/components/frame/PlainStack';

export default function AssessmentLayout() {
  return <PlainStack />;
}
