import { Placeholder } from '@/components/frame/Placeholder';

export default function LessonNewScreen() {
  return <Placeholder title="lesson.new_title" />;
}
