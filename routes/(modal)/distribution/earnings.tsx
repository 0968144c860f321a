import { Earnings } from '@/components/partner/Earnings';

export default function DistributionEarningsScreen() {
  return <Earnings programme="dist" />;
}
