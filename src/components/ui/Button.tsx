import { ActivityIndicator, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { Icon, type IconName } from './Icon';
import { Pressable } from './Pressable';
import { Text } from './Text';
import { borderRadius, spacing, useTheme } from './theme';

export interface ButtonProps {
  label: string;
  onPress?: () => void;
  /** `filled` for the main step, `outlined` for one beside it, `quiet` for stepping back, `link` for a way out. */
  kind?: 'filled' | 'outlined' | 'quiet' | 'link';
  destructive?: boolean;
  /** Shows a spinner in place of the label and takes no presses. */
  busy?: boolean;
  disabled?: boolean;
  icon?: IconName;
  style?: StyleProp<ViewStyle>;
  labelSize?: number;
}

export function Button({
  label,
  onPress,
  kind = 'filled',
  destructive = false,
  busy = false,
  disabled = false,
  icon,
  style,
  labelSize,
}: ButtonProps) {
  const { colors } = useTheme();
  const accent = destructive ? colors.error : colors.primary;
  const look = {
    filled: { box: { backgroundColor: accent }, ink: '#FFF' },
    outlined: { box: { backgroundColor: colors.surface, borderWidth: 1, borderColor: accent }, ink: accent },
    quiet: {
      box: { backgroundColor: colors.surfaceLight, borderWidth: 2, borderColor: colors.border },
      ink: destructive ? colors.error : colors.text,
    },
    link: { box: {}, ink: accent },
  }[kind];

  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={busy}
      disabled={disabled || busy}
      onPress={onPress}
      style={[styles.box, look.box, busy && styles.busy, disabled && styles.disabled, style]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={look.ink} />
      ) : (
        <>
          {icon && <Icon name={icon} size={18} color={look.ink} style={styles.icon} />}
          <Text
            size={labelSize}
            strong
            // Beside its sign, also where it takes two lines.
            centered={!icon}
            style={[styles.label, { color: look.ink }]}
          >
            {label}
          </Text>
        </>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.md,
    borderRadius: borderRadius.md,
  },
  icon: { flexShrink: 0 },
  busy: { opacity: 0.6 },
  disabled: { opacity: 0.4 },
  label: {
    flexShrink: 1,
  },
});
