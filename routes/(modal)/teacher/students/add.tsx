import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherAddStudentScreen() {
  return <Placeholder title="teacher.center" />;
}
