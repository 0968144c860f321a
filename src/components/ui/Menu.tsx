import { Children, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from './Icon';
import { borderRadius, fontSize, fontWeight, shadows, spacing, useTheme } from './theme';

/** A card of rows, divided by lines, with an optional title over it. */
export function MenuSection({ title, children }: { title?: string; children: ReactNode }) {
  const { colors } = useTheme();
  const rows = Children.toArray(children);

  return (
    <View style={styles.section}>
      {title ? <Text style={[styles.title, { color: colors.textSecondary }]}>{title}</Text> : null}
      <View style={[styles.card, { backgroundColor: colors.surface }]}>
        {rows.map((row, index) => (
          <View key={index} style={index > 0 && [styles.divider, { borderColor: colors.borderStrong }]}>
            {row}
          </View>
        ))}
      </View>
    </View>
  );
}

interface MenuRowProps {
  icon: IconName;
  label: string;
  subtitle?: string;
  onPress: () => void;
}

export function MenuRow({ icon, label, subtitle, onPress }: MenuRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && { backgroundColor: colors.surfaceLight }]}
    >
      <Icon name={icon} size={22} color={colors.primary} />
      <View style={styles.texts}>
        <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
        {subtitle ? <Text style={[styles.subtitle, { color: colors.textMuted }]}>{subtitle}</Text> : null}
      </View>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  title: { paddingHorizontal: spacing.xs, fontSize: fontSize.sm, fontWeight: fontWeight.semibold },
  card: { borderRadius: borderRadius.base, overflow: 'hidden', ...shadows.card },
  divider: { borderTopWidth: StyleSheet.hairlineWidth },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.base,
  },
  texts: { flex: 1, gap: 2 },
  label: { fontSize: fontSize.base, fontWeight: fontWeight.medium },
  subtitle: { fontSize: fontSize.sm },
});
