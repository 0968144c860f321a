import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Ring } from '@/components/ui/figures/Ring';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { fmtDuration, standingOf, type StudentExamResult } from '@/lib/homework/result';

interface ScoreCardProps {
  result: StudentExamResult;
  /** When the paper was begun, for servers that don't tell how long it took. */
  startedTs: number | null;
}

/** The score of a paper, and how it compares. */
export function ScoreCard({ result, startedTs }: ScoreCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { score, maxScore, classAvg, submittedTs, durationSeconds } = result;
  const { accuracy, beaten } = standingOf(result);
  const seconds =
    durationSeconds ?? (startedTs !== null && submittedTs !== null ? submittedTs - startedTs : null);

  return (
    <Card style={styles.card}>
      <Ring
        percent={maxScore && score !== null ? (100 * score) / maxScore : 0}
        color={colors.primary}
        size={104}
        thickness={12}
      >
        <Text size={24} strong numberOfLines={1} adjustsFontSizeToFit maxFontSizeMultiplier={1}>
          {score ?? '--'}
        </Text>
        {maxScore !== null && (
          <Text kind="caption" color="textSecondary" maxFontSizeMultiplier={1}>
            {t('dom_hw.result_max_score', { n: maxScore })}
          </Text>
        )}
      </Ring>
      <View style={styles.stats}>
        {classAvg !== null && <StatRow label={t('dom_hw.result_class_avg')} value={String(classAvg)} />}
        {accuracy && (
          <StatRow label={t('dom_hw.result_accuracy')} value={t('dom_hw.result_accuracy_value', accuracy)} />
        )}
        {seconds !== null && <StatRow label={t('dom_hw.result_duration')} value={fmtDuration(seconds)} />}
        {beaten !== null && (
          <StatRow
            label={t('dom_hw.result_beat')}
            valueText={t('dom_hw.result_beat_value', { pct: beaten })}
          />
        )}
      </View>
    </Card>
  );
}

/** A figure, or a text that may need more than a line. */
function StatRow({ label, value, valueText }: { label: string; value?: string; valueText?: string }) {
  return (
    <View accessible style={styles.row}>
      <Text kind="note" color="textSecondary">
        {label}
      </Text>
      <Text
        kind="note"
        strong
        numberOfLines={valueText ? undefined : 1}
        color={valueText ? 'successText' : 'text'}
        style={styles.value}
      >
        {valueText ?? value}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  stats: { flex: 1, gap: spacing.sm },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
  value: { flexShrink: 1, textAlign: 'right' },
});
