import { Placeholder } from '@/components/frame/Placeholder';

export default function AssessmentListScreen() {
  return <Placeholder title="assessment.title" />;
}
