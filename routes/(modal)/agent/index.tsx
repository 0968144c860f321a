import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentCenterScreen() {
  return <Placeholder title="agent.center" />;
}
