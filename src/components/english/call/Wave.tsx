/*
 * Draws a row of thin bars that stretch and shrink without end while mounted. Each bar runs its
 * own loop with random timing, so that neighbours drift apart instead of moving as one.
 */
import { useEffect, useState } from 'react';
import { Animated, Platform, StyleSheet, View } from 'react-native';

interface WaveProps {
  color: string;
  bars?: number;
  compact?: boolean;
}

/** Bars that dance while someone speaks. */
export function Wave({ color, bars = 4, compact = false }: WaveProps) {
  return (
    <View aria-hidden style={[styles.wave, { height: compact ? 12 : 16 }]}>
      {Array.from({ length: bars }, (_, index) => (
        <Bar key={index} color={color} />
      ))}
    </View>
  );
}

function Bar({ color }: { color: string }) {
  // The initialiser runs once, so the same animated value survives redraws. It begins between 0.4
  // and 0.8 of full height.
  const [scale] = useState(() => new Animated.Value(0.4 + Math.random() * 0.4));
  useEffect(() => {
    // Called twice per bar, so rising and falling get separate durations from 260 to 420 ms, which
    // the loop then repeats. The native driver doesn't exist on the web.
    const move = (toValue: number) =>
      Animated.timing(scale, {
        toValue,
        duration: 260 + Math.random() * 160,
        useNativeDriver: Platform.OS !== 'web',
      });
    const dance = Animated.loop(Animated.sequence([move(1), move(0.35)]));
    dance.start();
    // The loop has no end of its own, so it must be stopped when the bar goes.
    return () => dance.stop();
  }, [scale]);
  return <Animated.View style={[styles.bar, { backgroundColor: color, transform: [{ scaleY: scale }] }]} />;
}

const styles = StyleSheet.create({
  wave: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  bar: { width: 3, height: '100%', borderRadius: 2 },
});
