import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherHomeScreen() {
  return <Placeholder title="teacher.center" />;
}
