import type { Ref } from 'react';
import { Pressable as NativePressable, type PressableProps, type View } from 'react-native';

import { keysToPress } from '@/platform/keys';

/** What can be tapped. It fades while it is pressed, unless its style says by itself how that looks. */
export function Pressable({ style, ...props }: PressableProps & { ref?: Ref<View> }) {
  return (
    <NativePressable
      {...keysToPress}
      {...props}
      style={typeof style === 'function' ? style : ({ pressed }) => [style, pressed && { opacity: 0.6 }]}
    />
  );
}
