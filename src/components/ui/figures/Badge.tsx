import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing } from '@/components/ui/theme';

interface BadgeProps {
  label: string;
  color: string;
  background: string;
  icon?: IconName;
}

/** A word or two about the state of what it stands beside. */
export function Badge({ label, color, background, icon }: BadgeProps) {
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
