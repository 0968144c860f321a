/*
 * Draws a pressable card with an icon in a tinted box, a title and a subtitle of one or more
 * lines. Sizes come from useHomeMetrics and so follow the window width; the surface color comes
 * from the theme, the icon's two colors and the press handler from the caller.
 */
import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';

import { useHomeMetrics } from './useHomeMetrics';

interface FeatureCardProps {
  icon: IconName;
  color: string;
  background: string;
  title: string;
  /**
   * Each line break starts a Text of its own. The lines must differ, as each one is also its React
   * key.
   */
  subtitle: string;
  onPress: () => void;
}

export function FeatureCard({ icon, color, background, title, subtitle, onPress }: FeatureCardProps) {
  const { colors } = useTheme();
  const { feature } = useHomeMetrics();
  // The box adds 10 to the nominal icon size, and the glyph is drawn smaller than that size: with
  // feature.icon at 30 the box is 40 wide, its corner radius 12 and the glyph 21.6.
  const box = feature.icon + 10;

  return (
    <PressableScale
      onPress={onPress}
      style={[styles.card, { minHeight: feature.height, backgroundColor: colors.surface }]}
    >
      <View
        style={[
          styles.icon,
          { width: box, height: box, borderRadius: 0.3 * box, backgroundColor: background },
        ]}
      >
        <Icon name={icon} size={0.72 * feature.icon} color={color} />
      </View>
      <Text size={feature.title} style={styles.title}>
        {title}
      </Text>
      <View>
        {/* Browsers balance no text that has breaks of its own. */}
        {subtitle.split('\n').map((line) => (
          <Text key={line} balanced size={feature.subtitle} color="textSecondary">
            {line}
          </Text>
        ))}
      </View>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, gap: spacing.xs, padding: 10, borderRadius: borderRadius.lg, ...shadows.card },
  icon: { marginBottom: spacing.xs, alignItems: 'center', justifyContent: 'center' },
  title: { fontWeight: fontWeight.bold, letterSpacing: -0.4 },
});
