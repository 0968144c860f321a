import { Placeholder } from '@/components/frame/Placeholder';

export default function BindPhoneScreen() {
  return <Placeholder title="auth.confirm_bind" />;
}
