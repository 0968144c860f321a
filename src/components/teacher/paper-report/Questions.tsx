import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { ColumnChart } from '@/components/ui/figures/ColumnChart';
import { Meter } from '@/components/ui/figures/Meter';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { questionTypeLabel } from '@/lib/homework/labels';
import {
  bucketHeights,
  type ExamReportOverview,
  type PerQuestionRow,
} from '@/lib/teacher/reports/paperReport';

const chartHeight = 80;

/** How many students reached which marks. */
export function Distribution({ buckets }: Pick<ExamReportOverview, 'buckets'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const most = Math.max(1, ...buckets.map(({ count }) => count));
  const heights = bucketHeights(buckets);
  return (
    <Card title={t('teacher.report_distribution')}>
      <ColumnChart
        height={chartHeight}
        columnWidth={40}
        columns={buckets.map(({ label, count }, index) => {
          const people = t('teacher.report_dist_people', { n: count });
          return {
            label: `${label}: ${people}`,
            caption: `${label}\n${people}`,
            // A band with a single student can still be seen.
            height: count > 0 ? (Math.max(6, heights[index] ?? 0) / 100) * chartHeight : 0,
            color: count === most ? colors.primary : colors.primaryLight,
          };
        })}
      />
    </Card>
  );
}

interface QuestionsProps {
  /** What went wrong most comes first. */
  rows: readonly PerQuestionRow[];
  onOpen: (question: PerQuestionRow) => void;
}

/** How often each question went wrong. */
export function Questions({ rows, onOpen }: QuestionsProps) {
  const { t } = useTranslation();
  return (
    <Card
      title={t('teacher.report_per_question')}
      hint={t(rows.length > 0 ? 'teacher.qa_hint' : 'teacher.report_no_graded')}
    >
      {rows.map((question) => (
        <QuestionRow key={question.id} question={question} onPress={() => onOpen(question)} />
      ))}
    </Card>
  );
}

function QuestionRow({ question, onPress }: { question: PerQuestionRow; onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { no, type, wrong, graded, wrong_rate: rate } = question;
  const [bar, ink] =
    rate >= 50
      ? (['error', 'dangerText'] as const)
      : rate >= 30
        ? (['warning', 'warningText'] as const)
        : (['primary', 'infoText'] as const);
  return (
    <Pressable role="button" onPress={onPress} style={styles.row}>
      <View style={styles.line}>
        <Text strong>{t('teacher.report_q_no', { no })}</Text>
        <Text numberOfLines={1} kind="note" color="textSecondary" style={styles.type}>
          {questionTypeLabel(t, type)}
        </Text>
        <Text kind="note" color="textSecondary">
          {t('teacher.report_wrong_n', { wrong, graded })}
        </Text>
        <Text strong color={ink}>
          {Math.round(10 * rate) / 10}%
        </Text>
      </View>
      <Meter percent={rate} color={colors[bar]} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, justifyContent: 'center', gap: spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  type: { flex: 1 },
});
