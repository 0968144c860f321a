import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { flattenKps, kpChipLevel } from '@/lib/teacher/reports/planProgress';
import type { ReportWrongbook, StudentReport } from '@/lib/teacher/reports/studentReport';

import { LevelBadge } from './LevelBadge';
import { PlanProgress } from './PlanProgress';

const shownPlans = 3;
const shownMistakes = 6;

/** What a student learns: the plans, how far each knowledge point is, and what goes wrong. */
export function Learning({ report: { plans, wrongbook } }: { report: StudentReport }) {
  const { t } = useTranslation();
  const points = flattenKps(plans ?? []);
  const mistakes = wrongbook?.weak ?? [];
  const weak = new Set(mistakes.filter(({ err }) => err > 0).map(({ label }) => label));
  return (
    <>
      <Card title={t('teacher.kb_sec_plan')}>
        {!plans?.length && <Text color="textSecondary">{t('teacher.rail_no_plan')}</Text>}
        {plans?.slice(0, shownPlans).map((plan) => (
          <PlanProgress key={plan.path_id} plan={plan} />
        ))}
      </Card>
      <Card title={t('teacher.kb_sec_kps')}>
        {points.length > 0 ? (
          <View style={styles.points}>
            {points.map((point) => (
              <View key={point.name} style={styles.point}>
                <LevelBadge label={point.name} level={kpChipLevel(point, weak)} />
              </View>
            ))}
          </View>
        ) : (
          <Text color="textSecondary">{t('teacher.kb_kps_empty')}</Text>
        )}
        <Text kind="caption" color="textSecondary">
          {t('teacher.kb_kps_legend')}
        </Text>
      </Card>
      <Card
        title={t('teacher.kb_sec_wb')}
        hint={
          wrongbook
            ? t('teacher.kb_wb_meta', { unresolved: wrongbook.unresolved, repeated: wrongbook.repeated })
            : undefined
        }
      >
        {!mistakes.length && <Text color="textSecondary">{t('teacher.wb_empty')}</Text>}
        {mistakes.slice(0, shownMistakes).map((point, index) => (
          <View key={index} style={styles.mistake}>
            <Text numberOfLines={1} style={styles.label}>
              {point.label}
            </Text>
            <LevelBadge
              label={t('teacher.wb_err_count', { err: point.err, total: point.total })}
              level={levelOf(point)}
            />
          </View>
        ))}
      </Card>
    </>
  );
}

function levelOf({ err, rate }: ReportWrongbook['weak'][number]) {
  if (err === 0) return 'done';
  return rate >= 0.6 ? 'err' : 'warn';
}

const styles = StyleSheet.create({
  points: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  point: { maxWidth: 160 },
  mistake: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  label: { flex: 1 },
});
