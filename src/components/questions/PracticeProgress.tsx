import { StyleSheet, View } from 'react-native';

import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

/** The last questions that were passed, and the one whose turn it is. The title says the same in numbers. */
export function PracticeProgress({ passed }: { passed: number }) {
  const { colors } = useTheme();
  return (
    <View aria-hidden style={styles.row}>
      {Array.from({ length: Math.min(passed, 6) }, (_, index) => (
        <View key={index} style={[styles.dot, { backgroundColor: colors.primary }]} />
      ))}
      <View style={[styles.dot, styles.ring, { borderColor: colors.primary }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.sm },
  dot: { width: 8, height: 8, borderRadius: borderRadius.full },
  ring: { width: 12, height: 12, borderWidth: 2 },
});
