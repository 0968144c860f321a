import { StyleSheet } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { useTheme, type ColorName } from '@/components/ui/theme';

interface IconButtonProps {
  icon: IconName;
  label: string;
  color?: ColorName;
  /** Makes it a switch. */
  checked?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** A button that is only a picture. */
export function IconButton({
  icon,
  label,
  color = 'textSecondary',
  checked,
  disabled,
  onPress,
}: IconButtonProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role={checked === undefined ? 'button' : 'switch'}
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, disabled && styles.disabled]}
    >
      <Icon name={icon} size={19} color={colors[color]} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.4 },
});
