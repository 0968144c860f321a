import { useSyncExternalStore } from 'react';
import { Keyboard, View, type ViewProps } from 'react-native';

interface AboveKeyboardProps extends ViewProps {
  /** How much of the app lies below it, such as the tab bar. */
  below?: number;
}

/**
 * Ends where the keyboard begins, while it is open. What stands in it keeps clear of the system's bar by itself,
 * as it does without a keyboard.
 */
export function AboveKeyboard({ below = 0, style, ...props }: AboveKeyboardProps) {
  // React Native's own component goes by the keyboard's position, which is wrong in apps that draw behind the bars.
  const height = useSyncExternalStore(listen, keyboardHeight);
  return <View {...props} style={[style, { paddingBottom: Math.max(0, height - below) }]} />;
}

function listen(change: () => void) {
  const events = ['keyboardDidShow', 'keyboardDidHide'] as const;
  const subscriptions = events.map((event) => Keyboard.addListener(event, change));
  return () => subscriptions.forEach((subscription) => subscription.remove());
}

/** Without the system's bar. Browsers make room for the keyboard themselves, and never tell of it. */
const keyboardHeight = () => (Keyboard.isVisible() ? (Keyboard.metrics()?.height ?? 0) : 0);
