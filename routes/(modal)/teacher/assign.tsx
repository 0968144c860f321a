import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherAssignScreen() {
  return <Placeholder title="teacher.center" />;
}
