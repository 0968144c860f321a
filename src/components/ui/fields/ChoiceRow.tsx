import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing, useTheme } from '@/components/ui/theme';

import { CheckMark } from './Checkbox';

interface ChoiceRowProps {
  /** `radio` where choosing one leaves the others. */
  kind?: 'checkbox' | 'radio';
  checked: boolean;
  disabled?: boolean;
  onPress: () => void;
  label: string;
  /** Stands below the label. */
  detail?: string;
  icon?: IconName;
  iconColor?: string;
  /** Stands at the right. */
  note?: string;
  /** Drawn in place of the label, which is still read out. */
  children?: ReactNode;
}

/** One line of a list from which a person chooses. */
export function ChoiceRow({
  kind = 'checkbox',
  checked,
  disabled = false,
  onPress,
  label,
  detail,
  icon,
  iconColor,
  note,
  children,
}: ChoiceRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role={kind}
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={[styles.row, checked && { backgroundColor: colors.infoSoft }, disabled && styles.disabled]}
    >
      <CheckMark checked={checked} round={kind === 'radio'} />
      {icon && <Icon name={icon} size={18} color={iconColor ?? colors.textSecondary} />}
      <View style={styles.body}>
        {children ?? (
          <Text numberOfLines={2} style={styles.label}>
            {label}
          </Text>
        )}
        {detail ? (
          <Text kind="note" color="textSecondary">
            {detail}
          </Text>
        ) : null}
      </View>
      {note ? (
        <Text kind="note" color="textSecondary">
          {note}
        </Text>
      ) : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    marginBottom: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: borderRadius.md,
  },
  disabled: { opacity: 0.4 },
  body: { flex: 1, gap: 2 },
  label: { fontWeight: fontWeight.medium },
});
