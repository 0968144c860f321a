import { Placeholder } from '@/components/frame/Placeholder';

export default function SpeakingHistoryScreen() {
  return <Placeholder title="english.speaking.title" />;
}
