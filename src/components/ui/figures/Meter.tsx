import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { borderRadius, useTheme } from '@/components/ui/theme';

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
  const track = { height, backgroundColor: trackColor ?? colors.borderStrong };
  return (
    <View aria-hidden style={[styles.track, track, style]}>
      <View style={[styles.fill, { width: `${shareOf(percent)}%`, backgroundColor: color }]} />
    </View>
  );
}

/** From 0 to 100, also for what is out of bounds or no number. */
export const shareOf = (percent: number) => (percent > 0 ? Math.min(percent, 100) : 0);

const styles = StyleSheet.create({
  track: { borderRadius: borderRadius.full, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: borderRadius.full },
});
