import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherKanbanScreen() {
  return <Placeholder title="teacher.kb_title" />;
}
