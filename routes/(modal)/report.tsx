import { Placeholder } from '@/components/frame/Placeholder';

export default function ReportScreen() {
  return <Placeholder title="auth.complaint_report" />;
}
