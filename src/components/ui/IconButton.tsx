import {
  ActivityIndicator,
  StyleSheet,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';

import { Icon, type IconName } from './Icon';
import { Pressable } from './Pressable';
import { useTheme, type ColorName } from './theme';

export interface IconButtonProps extends Omit<PressableProps, 'children' | 'aria-label' | 'style'> {
  icon: IconName;
  /** Says what it does to those who don't see the picture. */
  label: string;
  size?: number;
  color?: ColorName;
  /** Shows a spinner in place of the picture and takes no presses. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A button that is only a picture. */
export function IconButton({
  icon,
  label,
  size = 18,
  color = 'textSecondary',
  busy = false,
  disabled = false,
  style,
  ...touch
}: IconButtonProps) {
  const { colors } = useTheme();
  const ink = colors[color];
  return (
    <Pressable
      role="button"
      {...touch}
      aria-label={label}
      aria-busy={busy}
      disabled={disabled || busy}
      style={[styles.button, disabled && styles.disabled, style]}
    >
      {busy ? <ActivityIndicator size="small" color={ink} /> : <Icon name={icon} size={size} color={ink} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.4 },
});
