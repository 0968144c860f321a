import { Placeholder } from '@/components/frame/Placeholder';

export default function DistributionPosterScreen() {
  return <Placeholder title="distribution.poster_title" />;
}
