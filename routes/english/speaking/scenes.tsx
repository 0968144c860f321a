import { Placeholder } from '@/components/frame/Placeholder';

export default function SpeakingScenesScreen() {
  return <Placeholder title="english.speaking.title" />;
}
