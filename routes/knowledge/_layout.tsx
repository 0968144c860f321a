import { PlainStack } from '@/components/frame/PlainStack';

export default function KnowledgeLayout() {
  return <PlainStack />;
}
