import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentDetailScreen() {
  return <Placeholder title="agents.title" />;
}
