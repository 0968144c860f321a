import { Placeholder } from '@/components/frame/Placeholder';

export default function EnglishLearnScreen() {
  return <Placeholder title="english.entry.words" />;
}
