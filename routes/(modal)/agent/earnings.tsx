import { Earnings } from '@/components/partner/Earnings';

export default function AgentEarningsScreen() {
  return <Earnings programme="agent" />;
}
