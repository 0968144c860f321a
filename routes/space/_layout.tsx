/*
 * Hands the screens under the space route to the shared plain stack.
 */
import { PlainStack } from '@/components/frame/PlainStack';

export default function SpaceLayout() {
  return <PlainStack />;
}
