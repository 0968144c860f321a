import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { borderRadius, fontSize, fontWeight, shadows, spacing, useTheme } from './theme';

interface CardProps {
  title?: string;
  /** Stands after the title, smaller: "(optional)". */
  aside?: string;
  /** Explains the title in smaller letters. */
  hint?: string;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A white card that holds what belongs together, one below the other. */
export function Card({ title, aside, hint, children, style }: CardProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }, style]}>
      {title ? (
        <Text role="heading" aria-level={2} style={[styles.title, { color: colors.text }]}>
          {title}
          {aside ? <Text style={[styles.aside, { color: colors.textSecondary }]}> {aside}</Text> : null}
        </Text>
      ) : null}
      {hint ? <Text style={[styles.hint, { color: colors.textSecondary }]}>{hint}</Text> : null}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.base, borderRadius: borderRadius.base, ...shadows.card },
  title: { fontSize: 16, fontWeight: fontWeight.semibold },
  aside: { fontSize: fontSize.sm, fontWeight: fontWeight.regular },
  hint: { fontSize: fontSize.sm, lineHeight: 20 },
});
