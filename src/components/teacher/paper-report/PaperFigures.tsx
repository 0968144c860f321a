import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Stat } from '@/components/ui/figures/Stat';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { reportAnnotations, type ExamReportOverview } from '@/lib/teacher/reports/paperReport';

interface PaperFiguresProps {
  overview: ExamReportOverview;
  /** Whom the paper went to: the name of the class, how many classes, and how many students picked by hand. */
  given: { cls: string; nclasses: number; manual: number };
}

/** How many handed the paper in, how the class did, and who is left out. */
export function PaperFigures({ overview, given }: PaperFiguresProps) {
  const { t } = useTranslation();
  const { submitted, total, class_id, avg, max, min } = overview;
  const { cls, nclasses, manual } = given;
  const classIdNull = class_id === null;
  const { singleManual, multiClass, moreManual } = reportAnnotations({ classIdNull, nclasses, manual });
  const notes = [
    singleManual !== null && singleManual > 1 && t('teacher.report_manual_note', { n: singleManual }),
    multiClass && cls !== '' && t('teacher.report_multi_class_note', { cls, more: nclasses - 1 }),
    moreManual > 0 && t('teacher.report_more_manual_note', { n: moreManual }),
  ].filter((note) => note !== false);

  return (
    <Card>
      <View style={styles.figures}>
        <Stat value={`${submitted}/${total}`} label={t('teacher.report_submitted')} />
        {!classIdNull && (
          <>
            <Stat value={avg?.toFixed(1) ?? '—'} label={t('teacher.report_class_avg')} />
            <Stat value={[max ?? '—', min ?? []].flat().join(' / ')} label={t('teacher.report_max_min')} />
          </>
        )}
      </View>
      {notes.map((note) => (
        <Text key={note} kind="note" color="textSecondary">
          {note}
        </Text>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({ figures: { flexDirection: 'row', gap: spacing.sm } });
