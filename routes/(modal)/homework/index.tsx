import { Placeholder } from '@/components/frame/Placeholder';

export default function HomeworkBoardScreen() {
  return <Placeholder title="dom_hw.title" />;
}
