/*
 * Draws a labelled bar for each score that is given, in the order of the table below, with each
 * bar's length relative to `highest`.
 */
import { StyleSheet, View } from 'react-native';

import { Meter } from '@/components/ui/figures/Meter';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

/**
 * `as const` keeps the keys as literal types, from which the type of `scores` is built. An entry
 * added here is therefore accepted there at once, and needs a text under `english.dim`.
 */
const dimensions = [
  { key: 'grammar_accuracy', name: 'grammar', color: '#4A7DE0' },
  { key: 'vocabulary_range', name: 'vocabulary', color: '#8B5CF6' },
  { key: 'intelligibility', name: 'intelligibility', color: '#0EA5E9' },
  { key: 'fluency', name: 'fluency', color: '#10B981' },
] as const;

interface ScoreBarsProps {
  /** Those that are missing are left out. */
  scores: Partial<Record<(typeof dimensions)[number]['key'], number>>;
  /** What a score can be at most. */
  highest: number;
}

/** How well someone speaks, in four ways. */
export function ScoreBars({ scores, highest }: ScoreBarsProps) {
  const { t } = useTranslation();
  return dimensions.map(({ key, name, color }) => {
    const score = scores[key];
    // Only a missing score is skipped. A score of 0 still gets its row, with an empty bar.
    if (score === undefined) return null;
    // Out of 5, a score of 4 reads "4.0" and fills 80%. With another maximum the number is shown
    // as it came.
    return (
      <View key={key} style={styles.row}>
        <View style={styles.label}>
          <Text kind="note" color="textSecondary" style={styles.name}>
            {t(`english.dim.${name}`)}
          </Text>
          <Text kind="note" strong>
            {highest === 5 ? score.toFixed(1) : score}
          </Text>
        </View>
        <Meter percent={(score / highest) * 100} color={color} />
      </View>
    );
  });
}

const styles = StyleSheet.create({
  row: { gap: spacing.xs },
  label: { flexDirection: 'row', gap: spacing.sm },
  name: { flex: 1 },
});
