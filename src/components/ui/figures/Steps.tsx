import { StyleSheet, View } from 'react-native';

import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

interface StepsProps {
  count: number;
  /** Counts from 0. */
  current: number;
}

/** How far someone is in a form of several pages. Its title says so in words. */
export function Steps({ count, current }: StepsProps) {
  const { colors } = useTheme();
  const colorOf = (step: number) =>
    step < current ? colors.success : step === current ? colors.primary : colors.borderStrong;
  return (
    <View aria-hidden style={styles.steps}>
      {Array.from({ length: count }, (_, step) => (
        <View key={step} style={[styles.step, { backgroundColor: colorOf(step) }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  steps: { flexDirection: 'row', gap: spacing.xs },
  step: { flex: 1, height: 4, borderRadius: borderRadius.full },
});
