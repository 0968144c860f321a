import { ActivityIndicator, StyleSheet } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing } from '@/components/ui/theme';

interface CameraButtonProps {
  label: string;
  onPress: () => void;
  icon?: IconName;
  /** White, for the step that leads on. */
  prominent?: boolean;
  /** Something that it needs is still running. */
  busy?: boolean;
  disabled?: boolean;
}

/** A button on the camera's black ground. */
export function CameraButton({ label, onPress, icon, prominent, busy, disabled }: CameraButtonProps) {
  const ink = prominent ? '#111827' : '#FFF';
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={busy}
      disabled={busy || disabled}
      onPress={onPress}
      style={[
        styles.box,
        { backgroundColor: prominent ? '#FFF' : 'rgba(255, 255, 255, 0.16)' },
        (busy || disabled) && styles.faded,
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={ink} />
      ) : (
        icon && <Icon name={icon} size={18} color={ink} />
      )}
      <Text numberOfLines={1} strong style={[styles.label, { color: ink }]}>
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.base,
    borderRadius: borderRadius.full,
  },
  faded: { opacity: 0.5 },
  label: { flexShrink: 1 },
});
