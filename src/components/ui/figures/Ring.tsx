import type { ReactNode } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import { useTheme } from '@/components/ui/theme';

import { shareOf } from './Meter';
import { useGrowth } from './useGrowth';

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

interface RingProps {
  percent: number;
  color: string;
  size: number;
  thickness: number;
  /** Stands in the middle, and says what the ring shows. A small ring has such a text beside it. */
  children?: ReactNode;
}

/** A circle that closes as something comes to its end, clockwise from the top. */
export function Ring({ percent, color, size, thickness, children }: RingProps) {
  const { colors } = useTheme();
  const filled = shareOf(percent);
  const radius = (size - thickness) / 2;
  const length = 2 * Math.PI * radius;
  const missing = useGrowth(filled, 800).interpolate({ inputRange: [0, 100], outputRange: [length, 0] });
  const circle = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth: thickness };
  return (
    <View style={[styles.ring, { width: size, height: size }]}>
      <View aria-hidden style={[StyleSheet.absoluteFill, styles.fromTop]}>
        <Svg width={size} height={size}>
          <Circle {...circle} stroke={colors.borderStrong} />
          {/* Round ends would leave a dot of nothing. */}
          {filled > 0 && (
            <AnimatedCircle
              {...circle}
              stroke={color}
              strokeLinecap="round"
              strokeDasharray={[length, length]}
              strokeDashoffset={missing}
            />
          )}
        </Svg>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center' },
  fromTop: { transform: [{ rotate: '-90deg' }] },
});
