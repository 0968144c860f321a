import { StyleSheet, View } from 'react-native';

import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

interface StepperProps {
  label: string;
  value: number;
  max?: number;
  onChange: (value: number) => void;
}

/** A small number, at least 1, that goes up and down by one. */
export function Stepper({ label, value, max = Infinity, onChange }: StepperProps) {
  const { colors } = useTheme();
  const button = (sign: '+' | '−', next: number) => (
    <IconButton
      icon={sign === '+' ? 'plus' : 'minus'}
      label={`${label} ${sign}1`}
      color="primary"
      disabled={next < 1 || next > max}
      onPress={() => onChange(next)}
      style={[styles.button, { backgroundColor: colors.surfaceLight, borderColor: colors.borderStrong }]}
    />
  );
  return (
    <View style={styles.row}>
      <Text style={styles.label}>{label}</Text>
      {button('−', value - 1)}
      <Text strong centered style={styles.value}>
        {value}
      </Text>
      {button('+', value + 1)}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  label: { flex: 1 },
  value: { minWidth: 36 },
  button: { borderWidth: 1, borderRadius: borderRadius.md },
});
