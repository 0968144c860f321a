import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishCallScreen() {
  return <Placeholder title="english.call.title_default" />;
}
