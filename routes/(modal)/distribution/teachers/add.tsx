import { Placeholder } from '@/components/frame/Placeholder';

export default function DistAddTeacherScreen() {
  return <Placeholder title="distribution.teachers.title" />;
}
