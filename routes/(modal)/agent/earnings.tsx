import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentEarningsScreen() {
  return <Placeholder title="agent.earnings_title" />;
}
