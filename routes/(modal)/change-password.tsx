import { Placeholder } from '@/components/frame/Placeholder';

export default function ChangePasswordScreen() {
  return <Placeholder title="dom_safety.pwd.title" />;
}
