/*
 * Hands the screens under the settings route to the shared plain stack.
 */
import { PlainStack } from '@/components/frame/PlainStack';

export default function SettingsLayout() {
  return <PlainStack />;
}
