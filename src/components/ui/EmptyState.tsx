import { StyleSheet, View } from 'react-native';

import { Button } from './Button';
import { Icon, type IconName } from './Icon';
import { Text } from './Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from './theme';

interface EmptyStateProps {
  icon: IconName;
  text: string;
  hint?: string;
  /** The button needs both. */
  actionLabel?: string;
  onAction?: () => void;
}

/** A card in place of a list that has nothing yet. `EmptyView` does the same for a whole screen. */
export function EmptyState({ icon, text, hint, actionLabel, onAction }: EmptyStateProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      <View style={[styles.icon, { backgroundColor: colors.surfaceLight }]}>
        <Icon name={icon} size={28} color={colors.textSecondary} />
      </View>
      <Text color="textSecondary" centered style={styles.text}>
        {text}
      </Text>
      {hint ? (
        <Text kind="note" color="textSecondary" centered>
          {hint}
        </Text>
      ) : null}
      {actionLabel && onAction && <Button label={actionLabel} onPress={onAction} style={styles.action} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.xxxl,
    paddingHorizontal: spacing.xl,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  icon: {
    width: 56,
    height: 56,
    marginBottom: spacing.xs,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
  },
  text: { fontWeight: fontWeight.medium },
  action: { marginTop: spacing.md, paddingHorizontal: spacing.xl },
});
