import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishStatsScreen() {
  return <Placeholder title="english.entry.report" />;
}
