import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherKanbanCompareScreen() {
  return <Placeholder title="teacher.kb_title" />;
}
