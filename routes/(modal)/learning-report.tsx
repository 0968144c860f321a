import { Placeholder } from '@/components/frame/Placeholder';

export default function LearningReportScreen() {
  return <Placeholder title="learning_report.title" />;
}
