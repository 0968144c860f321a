import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishReportScreen() {
  return <Placeholder title="english.report.title" />;
}
