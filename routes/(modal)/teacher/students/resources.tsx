import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherStudentResourcesScreen() {
  return <Placeholder title="teacher.resources_title" />;
}
