import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherAssignmentsScreen() {
  return <Placeholder title="teacher.center" />;
}
