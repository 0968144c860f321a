import { Placeholder } from '@/components/frame/Placeholder';

export default function DistributionCenterScreen() {
  return <Placeholder title="distribution.center" />;
}
