import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishSpeakingScreen() {
  return <Placeholder title="english.speaking.title" />;
}
