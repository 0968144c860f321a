import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, Platform, StyleSheet, View } from 'react-native';

import { borderRadius, useTheme } from '@/components/ui/theme';

interface ToastProps {
  /** The host holds the text and forgets it in `onClear`, once it has faded. */
  text?: string;
  onClear: () => void;
  durationMs?: number;
}

/** A short confirmation near the bottom of a screen, which lets every touch through. */
export function Toast({ text, onClear, durationMs = 1800 }: ToastProps) {
  const { colors } = useTheme();
  const [opacity] = useState(() => new Animated.Value(0));
  const clear = useEffectEvent(onClear);

  useEffect(() => {
    if (!text) return;
    const fade = (toValue: number, duration: number) =>
      Animated.timing(opacity, { toValue, duration, useNativeDriver: Platform.OS !== 'web' });
    fade(1, 150).start();
    const timer = setTimeout(() => fade(0, 200).start(({ finished }) => finished && clear()), durationMs);
    return () => {
      clearTimeout(timer);
      opacity.stopAnimation();
    };
  }, [text, durationMs, opacity]);

  if (!text) return null;
  return (
    <View style={styles.layer} role="status">
      <Animated.Text style={[styles.pill, { color: colors.surface, opacity }]}>{text}</Animated.Text>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    bottom: 96,
    left: 32,
    right: 32,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  pill: {
    paddingHorizontal: 18,
    paddingVertical: 10,
    overflow: 'hidden',
    borderRadius: borderRadius.full,
    backgroundColor: 'rgba(15,23,42,0.88)',
    fontSize: 14,
    lineHeight: 20,
    textAlign: 'center',
  },
});
