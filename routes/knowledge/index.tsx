import { Placeholder } from '@/components/frame/Placeholder';

export default function KnowledgeScreen() {
  return <Placeholder title="knowledge.title" />;
}
