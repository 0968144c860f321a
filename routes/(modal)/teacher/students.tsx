import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherStudentsScreen() {
  return <Placeholder title="teacher.center" />;
}
