import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherReportsScreen() {
  return <Placeholder title="teacher.center" />;
}
