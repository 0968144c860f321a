import { Placeholder } from '@/components/frame/Placeholder';

export default function TakeExamScreen() {
  return <Placeholder title="dom_hw.title" />;
}
