import { Placeholder } from '@/components/frame/Placeholder';

export default function AssessmentWizardScreen() {
  return <Placeholder title="assessment.title" />;
}
