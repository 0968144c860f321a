import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, toneColors, useTheme } from '@/components/ui/theme';
import type { Tone } from '@/lib/tone';

/** What the words mean, or colours of their own where they are about something else. */
export type BadgeTone = Tone | { color: string; background: string };

interface BadgeProps {
  label: string;
  tone: BadgeTone;
  icon?: IconName;
}

/** A word or two about the state of what it stands beside. */
export function Badge({ label, tone, icon }: BadgeProps) {
  const { colors } = useTheme();
  const { color, background } =
    typeof tone === 'string'
      ? { color: colors[toneColors[tone].ink], background: colors[toneColors[tone].ground] }
      : tone;
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      {icon && <Icon name={icon} size={12} color={color} />}
      <Text numberOfLines={1} kind="caption" strong style={[styles.label, { color }]}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
    borderRadius: borderRadius.full,
  },
  label: { flexShrink: 1 },
});
