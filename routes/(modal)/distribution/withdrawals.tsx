import { Placeholder } from '@/components/frame/Placeholder';

export default function DistributionWithdrawalsScreen() {
  return <Placeholder title="distribution.withdrawals_title" />;
}
