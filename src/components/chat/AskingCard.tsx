import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';

/** Holds what the tutor asks, above the field. Put what can be long into a scroll view: it gives way first. */
export function AskingCard({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const look = { backgroundColor: colors.surface, borderColor: colors.borderStrong };
  return <View style={[styles.card, look, { maxHeight: Math.round(0.55 * height) }]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: {
    flexShrink: 1,
    gap: spacing.sm,
    margin: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: borderRadius.lg,
    ...shadows.elevated,
  },
});
