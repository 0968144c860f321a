import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentDistributorsScreen() {
  return <Placeholder title="agent.distributors.title" />;
}
