import { StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { Stat } from '@/components/ui/figures/Stat';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ReportWrongbook } from '@/lib/teacher/reports/studentReport';

/** What a student gets wrong, and whether it gets better. */
export function Wrongbook({ wrongbook }: { wrongbook: ReportWrongbook }) {
  const { t } = useTranslation();
  const { accuracyPct, prevAccuracyPct, deltaPp, attempts, unresolved, repeated, weak } = wrongbook;
  if (!attempts && !unresolved && !repeated && !weak.length) {
    return (
      <Text kind="note" color="textSecondary">
        {t('teacher.wb_empty')}
      </Text>
    );
  }
  const percent = (pct: number | null) => (pct === null ? '—' : `${pct}%`);
  const isWorse = deltaPp !== null && deltaPp <= -10;
  return (
    <>
      <View style={styles.figures}>
        <Stat
          value={percent(accuracyPct)}
          label={t('teacher.wb_accuracy')}
          color={isWorse ? 'dangerText' : undefined}
        />
        <Stat value={attempts} label={t('teacher.wb_prev', { pct: percent(prevAccuracyPct) })} />
      </View>
      <View style={styles.figures}>
        <Stat
          value={unresolved}
          label={t('teacher.wb_unresolved')}
          color={unresolved > 0 ? 'warningText' : undefined}
        />
        <Stat
          value={repeated}
          label={t('teacher.wb_repeated')}
          color={repeated > 0 ? 'dangerText' : undefined}
        />
      </View>
      {weak.length > 0 && (
        <Text kind="note" strong color="textSecondary">
          {t('teacher.wb_weak_top')}
        </Text>
      )}
      {weak.map((point, index) => (
        <WeakRow key={index} point={point} />
      ))}
    </>
  );
}

function WeakRow({ point }: { point: ReportWrongbook['weak'][number] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { label, source, err, total, rate } = point;
  const sourceName = t(`teacher.src_${source}`, '');
  const isBad = rate >= 0.7;
  return (
    <View style={styles.point}>
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
        {sourceName ? <Badge label={sourceName} tone="quiet" /> : null}
        <Text numberOfLines={1} kind="note" color={isBad ? 'dangerText' : 'warningText'} style={styles.end}>
          {t('teacher.wb_err_count', { err, total })}
        </Text>
      </View>
      <Meter percent={100 * rate} color={isBad ? colors.error : colors.warning} />
    </View>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', gap: spacing.sm },
  point: { gap: spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  label: { flexShrink: 1 },
  end: { flexShrink: 0, marginLeft: 'auto' },
});
