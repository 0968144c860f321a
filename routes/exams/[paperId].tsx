import { Placeholder } from '@/components/frame/Placeholder';

export default function ExamDetailScreen() {
  return <Placeholder title="exam.title" />;
}
