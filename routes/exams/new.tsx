import { Placeholder } from '@/components/frame/Placeholder';

export default function ExamWizardScreen() {
  return <Placeholder title="exam.title" />;
}
