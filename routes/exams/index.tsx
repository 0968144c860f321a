import { Placeholder } from '@/components/frame/Placeholder';

export default function ExamListScreen() {
  return <Placeholder title="exam.title" />;
}
