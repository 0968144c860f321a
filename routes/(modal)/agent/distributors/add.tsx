import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentAddDistributorScreen() {
  return <Placeholder title="agent.distributors.title" />;
}
