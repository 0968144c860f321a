import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing, useTheme } from '@/components/ui/theme';

interface ChipProps {
  label: string;
  icon?: IconName;
  onPress: () => void;
  /** One of several to choose from, of which one is chosen. Without it the chip is a small button. */
  selected?: boolean;
  /** More than one can be chosen. */
  multiple?: boolean;
}

export function Chip({ label, icon, onPress, selected, multiple = false }: ChipProps) {
  const { colors } = useTheme();
  const look = selected
    ? { backgroundColor: colors.primary, borderColor: colors.primary }
    : { backgroundColor: colors.surfaceLight, borderColor: colors.borderStrong };
  return (
    <Pressable
      role={selected === undefined ? 'button' : multiple ? 'checkbox' : 'radio'}
      aria-checked={selected}
      onPress={onPress}
      style={styles.touch}
    >
      <View style={[styles.chip, look]}>
        {icon && (
          <Icon name={icon} size={15} color={selected ? '#FFF' : colors.textSecondary} style={styles.icon} />
        )}
        <Text kind="note" color={selected ? 'white' : 'text'} style={styles.label}>
          {label}
        </Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  touch: {
    borderRadius: borderRadius.full,
    minWidth: 44,
    maxWidth: '100%',
    minHeight: 44,
    justifyContent: 'center',
    paddingVertical: spacing.xs,
  },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: spacing.md,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: borderRadius.full,
  },
  icon: { flexShrink: 0 },
  label: { flexShrink: 1, fontWeight: fontWeight.medium },
});
