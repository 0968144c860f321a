import { Withdraw } from '@/components/partner/Withdraw';

export default function DistributionWithdrawScreen() {
  return <Withdraw programme="dist" />;
}
