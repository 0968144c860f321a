import { Placeholder } from '@/components/frame/Placeholder';

export default function DistributionEarningsScreen() {
  return <Placeholder title="distribution.earnings_title" />;
}
