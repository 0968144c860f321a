import { Placeholder } from '@/components/frame/Placeholder';

export default function DeleteAccountScreen() {
  return <Placeholder title="dom_safety.del.title" />;
}
