import { Placeholder } from '@/components/frame/Placeholder';

export default function DistributionWithdrawScreen() {
  return <Placeholder title="distribution.withdraw_title" />;
}
