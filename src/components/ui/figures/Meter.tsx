import { Animated, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { borderRadius, useTheme } from '@/components/ui/theme';

import { useGrowth } from './useGrowth';

interface MeterProps {
  percent: number;
  color: string;
  trackColor?: string;
  height?: number;
  style?: StyleProp<ViewStyle>;
}

/** A bar that is filled as far as something has come. Screen readers pass over it: a text beside it says the same. */
export function Meter({ percent, color, trackColor, height = 6, style }: MeterProps) {
  const { colors } = useTheme();
  const share = useGrowth(shareOf(percent));
  const width = share.interpolate({ inputRange: [0, 100], outputRange: ['0%', '100%'] });
  const track = { height, backgroundColor: trackColor ?? colors.borderStrong };
  return (
    <View aria-hidden style={[styles.track, track, style]}>
      <Animated.View style={[styles.fill, { width, backgroundColor: color }]} />
    </View>
  );
}

/** From 0 to 100, also for what is out of bounds or no number. */
export const shareOf = (percent: number) => (percent > 0 ? Math.min(percent, 100) : 0);

const styles = StyleSheet.create({
  track: { borderRadius: borderRadius.full, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: borderRadius.full },
});
