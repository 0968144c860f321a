import { PlainStack } from '@/components/frame/PlainStack';

export default function ExamsLayout() {
  return <PlainStack />;
}
