import { Placeholder } from '@/components/frame/Placeholder';

export default function RegisterScreen() {
  return <Placeholder title="common.register" />;
}
