import { Placeholder } from '@/components/frame/Placeholder';

export default function AgentWithdrawScreen() {
  return <Placeholder title="agent.withdraw_title" />;
}
