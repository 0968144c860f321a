import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from './Icon';
import { borderRadius, fontSize, fontWeight, spacing, useTheme } from './theme';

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
      style={({ pressed }) => [styles.touch, pressed && styles.pressed]}
    >
      <View style={[styles.chip, look]}>
        {icon && <Icon name={icon} size={15} color={selected ? '#FFF' : colors.textSecondary} />}
        <Text style={[styles.label, { color: selected ? '#FFF' : colors.text }]}>{label}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  touch: { minWidth: 44, minHeight: 44, justifyContent: 'center', paddingVertical: spacing.xs },
  pressed: { opacity: 0.6 },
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
  label: { fontSize: fontSize.sm, fontWeight: fontWeight.medium },
});
