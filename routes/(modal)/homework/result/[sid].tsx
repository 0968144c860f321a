import { Placeholder } from '@/components/frame/Placeholder';

export default function ExamResultScreen() {
  return <Placeholder title="dom_hw.result_title" />;
}
