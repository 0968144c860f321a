import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

interface StepperProps {
  label: string;
  value: number;
  disabled?: boolean;
  onStep: (by: 1 | -1) => void;
}

/** A small number that goes up and down by one. */
export function Stepper({ label, value, disabled, onStep }: StepperProps) {
  const { colors } = useTheme();
  const button = (by: 1 | -1) => (
    <Pressable
      role="button"
      aria-label={`${label} ${by > 0 ? '+' : '−'}1`}
      disabled={disabled}
      onPress={() => onStep(by)}
      style={[styles.button, { backgroundColor: colors.surfaceLight, borderColor: colors.borderStrong }]}
    >
      <Icon name={by > 0 ? 'plus' : 'minus'} size={18} color={colors.primary} />
    </Pressable>
  );
  return (
    <View style={styles.row}>
      <Text style={styles.label}>{label}</Text>
      {button(-1)}
      <Text strong centered style={styles.value}>
        {value}
      </Text>
      {button(1)}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  label: { flex: 1 },
  value: { minWidth: 36 },
  button: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
});
