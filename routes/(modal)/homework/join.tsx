import { Placeholder } from '@/components/frame/Placeholder';

export default function JoinClassScreen() {
  return <Placeholder title="dom_hw.join_title" />;
}
