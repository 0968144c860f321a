import { Placeholder } from '@/components/frame/Placeholder';

export default function ObjectiveDetail() {
  return <Placeholder title="learning.title" />;
}
