import { Placeholder } from '@/components/frame/Placeholder';

export default function TeacherExamReportScreen() {
  return <Placeholder title="teacher.report_exam_title" />;
}
