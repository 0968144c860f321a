import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherKanbanWallScreen() {
  return <Placeholder title="teacher.kb_title" />;
}
