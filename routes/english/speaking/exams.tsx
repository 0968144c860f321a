import { Placeholder } from '@/components/frame/Placeholder';

export default function SpeakingExamsScreen() {
  return <Placeholder title="english.speaking.title" />;
}
