import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherKanbanStudentScreen() {
  return <Placeholder title="teacher.kb_title" />;
}
