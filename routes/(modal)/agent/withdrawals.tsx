import { Withdrawals } from '@/components/partner/Withdrawals';

export default function AgentWithdrawalsScreen() {
  return <Withdrawals programme="agent" />;
}
