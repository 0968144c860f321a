import {
  ActivityIndicator,
  Pressable,
  StyleSheet,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { BalancedText } from './BalancedText';
import { Icon, type IconName } from './Icon';
import { borderRadius, fontSize, fontWeight, spacing, useTheme } from './theme';

interface ButtonProps {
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
  labelStyle?: StyleProp<TextStyle>;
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
  labelStyle,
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
      style={({ pressed }) => [
        styles.box,
        look.box,
        (pressed || busy) && styles.pressed,
        disabled && styles.disabled,
        style,
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={look.ink} />
      ) : (
        <>
          {icon && <Icon name={icon} size={18} color={look.ink} />}
          <BalancedText style={[styles.label, { color: look.ink }, labelStyle]}>{label}</BalancedText>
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
  pressed: { opacity: 0.6 },
  disabled: { opacity: 0.4 },
  label: {
    flexShrink: 1,
    fontSize: fontSize.base,
    fontWeight: fontWeight.semibold,
    textAlign: 'center',
  },
});
