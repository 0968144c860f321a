import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishShadowScreen() {
  return <Placeholder title="english.speaking.title" />;
}
