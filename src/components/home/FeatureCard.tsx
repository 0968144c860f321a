import { StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';

import { useHomeMetrics } from './useHomeMetrics';

interface FeatureCardProps {
  icon: IconName;
  color: string;
  background: string;
  title: string;
  subtitle: string;
  onPress: () => void;
}

export function FeatureCard({ icon, color, background, title, subtitle, onPress }: FeatureCardProps) {
  const { colors } = useTheme();
  const { feature } = useHomeMetrics();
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
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.title, { color: colors.text, fontSize: feature.title }]}
      >
        {title}
      </Text>
      <Text style={{ color: colors.textSecondary, fontSize: feature.subtitle }}>{subtitle}</Text>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, gap: spacing.xs, padding: 12, borderRadius: borderRadius.lg, ...shadows.card },
  icon: { marginBottom: spacing.xs, alignItems: 'center', justifyContent: 'center' },
  title: { fontWeight: fontWeight.bold, letterSpacing: -0.3 },
});
