import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishHomeScreen() {
  return <Placeholder title="english.title" />;
}
