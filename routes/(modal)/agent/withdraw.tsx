import { Withdraw } from '@/components/partner/Withdraw';

export default function AgentWithdrawScreen() {
  return <Withdraw programme="agent" />;
}
