import { Placeholder } from '@/components/frame/Placeholder';

export default function ChangePhoneScreen() {
  return <Placeholder title="dom_safety.phone.title" />;
}
