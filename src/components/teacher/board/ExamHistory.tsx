import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { examRowDisplay, type ExamHistoryRow } from '@/lib/teacher/board/examHistory';
import { dateText, readTime, useNow } from '@/lib/time';

import { LevelBadge } from './LevelBadge';

const shownRows = 12;

/** The papers that a student was given, with their scores. */
export function ExamHistory({ rows }: { rows: readonly ExamHistoryRow[] }) {
  const { t } = useTranslation();
  const now = useNow();
  if (!rows.length) return <Text color="textSecondary">{t('teacher.kb_exams_empty')}</Text>;
  return rows.slice(0, shownRows).map((row) => {
    const { title, status, gradedAt } = row;
    const { score, chip } = examRowDisplay(row, now / 1000);
    const isGraded = status === 'graded';
    const graded = isGraded && readTime(gradedAt);
    return (
      <View key={row.assignmentId} accessible style={styles.row}>
        <View style={styles.texts}>
          <Text numberOfLines={1}>{title || t('teacher.kb_exam_fallback_title')}</Text>
          {graded && (
            <Text kind="caption" color="textSecondary">
              {dateText(t, 'teacher.date_md', graded, now)}
            </Text>
          )}
        </View>
        {chip && <LevelBadge label={t(chip.key, chip.params)} level={chip.level} />}
        {isGraded && (
          <Text strong color={score === null ? 'textSecondary' : 'primary'}>
            {score ?? '—'}
          </Text>
        )}
      </View>
    );
  });
}

const styles = StyleSheet.create({
  row: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1 },
});
