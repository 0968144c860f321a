import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherStudentReportScreen() {
  return <Placeholder title="teacher.center" />;
}
