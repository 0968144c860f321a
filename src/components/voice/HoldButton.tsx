import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { Pressable } from '@/components/ui/Pressable';

interface HoldButtonProps {
  /** These three come from `useHoldToRecord`. */
  phase: 'idle' | 'recording' | 'processing';
  press: () => void;
  letGo: () => void;
  label: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A button that is held while someone speaks. */
export function HoldButton({
  phase,
  press,
  letGo,
  label,
  disabled = false,
  style,
  children,
}: HoldButtonProps) {
  const busy = phase === 'processing';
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
      // While it records, its colour says so.
      style={({ pressed }) => [style, pressed && phase === 'idle' && { opacity: 0.6 }]}
    >
      {children}
    </Pressable>
  );
}
