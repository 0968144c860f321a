import { Placeholder } from '@/components/frame/Placeholder';

export default function DistTeachersScreen() {
  return <Placeholder title="distribution.teachers.title" />;
}
