/*
 * Hands the screens under the reading route to the shared plain stack.
 */
import { PlainStack } from '@/components/frame/PlainStack';

export default function ReadingLayout() {
  return <PlainStack />;
}
