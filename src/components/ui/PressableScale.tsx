import { useState, type ReactNode } from 'react';
import {
  Animated,
  Easing,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';

interface PressableScaleProps extends Omit<PressableProps, 'style' | 'children'> {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

const AnimatedPressable = Animated.createAnimatedComponent(Pressable);

/** A button that gives way a little under the finger. */
export function PressableScale({ style, onPressIn, onPressOut, ...pressable }: PressableScaleProps) {
  const [scale] = useState(() => new Animated.Value(1));
  const scaleTo = (toValue: number, duration: number) =>
    Animated.timing(scale, {
      toValue,
      duration,
      easing: Easing.out(Easing.quad),
      useNativeDriver: Platform.OS !== 'web',
    }).start();

  return (
    <AnimatedPressable
      role="button"
      {...pressable}
      onPressIn={(event) => {
        scaleTo(0.97, 120);
        onPressIn?.(event);
      }}
      onPressOut={(event) => {
        scaleTo(1, 160);
        onPressOut?.(event);
      }}
      style={[style, { transform: [{ scale }] }]}
    />
  );
}
