import { PlainStack } from '@/components/frame/PlainStack';

export default function EnglishLayout() {
  return <PlainStack />;
}
