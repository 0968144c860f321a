import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentWithdrawalsScreen() {
  return <Placeholder title="agent.withdrawals_title" />;
}
