import { Placeholder } from '@/components/frame/Placeholder';

export default function LessonPlayScreen() {
  return <Placeholder title="lesson.title" />;
}
