import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { Pressable } from '@/components/ui/Pressable';

interface HoldButtonProps {
  /** What happens when the finger comes and when it leaves: see `useHoldToRecord`. */
  press: () => void;
  letGo: () => void;
  label: string;
  busy?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A button that is held while someone speaks. */
export function HoldButton({ press, letGo, label, busy, disabled, style, children }: HoldButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={busy}
      disabled={disabled || busy}
      onPressIn={press}
      onPressOut={letGo}
      // Browsers on phones would end a long press with a menu.
      onLongPress={() => undefined}
      // A finger that wanders a little still holds the button.
      pressRetentionOffset={80}
      style={style}
    >
      {children}
    </Pressable>
  );
}
