import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Span, Text } from './Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from './theme';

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
        <Text role="heading" aria-level={2} size={16} strong>
          {title}
          {aside ? (
            <Span kind="note" color="textSecondary" style={styles.aside}>
              {' '}
              {aside}
            </Span>
          ) : null}
        </Text>
      ) : null}
      {hint ? (
        <Text kind="note" color="textSecondary">
          {hint}
        </Text>
      ) : null}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.base, borderRadius: borderRadius.base, ...shadows.card },
  aside: { fontWeight: fontWeight.regular },
});
