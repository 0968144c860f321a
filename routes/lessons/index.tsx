import { Placeholder } from '@/components/frame/Placeholder';

export default function LessonListScreen() {
  return <Placeholder title="lesson.title" />;
}
