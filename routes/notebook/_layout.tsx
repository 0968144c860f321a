import { PlainStack } from '@/components/frame/PlainStack';

export default function NotebookLayout() {
  return <PlainStack />;
}
