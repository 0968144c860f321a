import { PlainStack } from '@/components/frame/PlainStack';

export default function WorkspaceLayout() {
  return <PlainStack />;
}
