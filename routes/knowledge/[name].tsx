import { Placeholder } from '@/components/frame/Placeholder';

export default function KnowledgeDetailScreen() {
  return <Placeholder title="knowledge.title" />;
}
