import { Withdrawals } from '@/components/partner/Withdrawals';

export default function DistributionWithdrawalsScreen() {
  return <Withdrawals programme="dist" />;
}
