import { Placeholder } from '@/components/frame/Placeholder';

export default function PublicKnowledgeDetail() {
  return <Placeholder title="knowledge.title" />;
}
