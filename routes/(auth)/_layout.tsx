import { PlainStack } from '@/components/frame/PlainStack';

export default function AuthLayout() {
  return <PlainStack />;
}
