import { StyleSheet, View } from 'react-native';

import { Meter } from '@/components/ui/figures/Meter';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { planModuleProgress } from '@/lib/teacher/reports/planProgress';
import type { ReportPlan } from '@/lib/teacher/reports/studentReport';
import { useNow } from '@/lib/time';

import { LevelBadge } from './LevelBadge';

const stalledAfterDays = 7;

/** In which module of a plan a student is, and whether they go on. */
export function PlanProgress({ plan }: { plan: ReportPlan }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const now = useNow();
  const { title, updatedAt, modules, pct, assignedFrom } = plan;
  const { doneModules, totalModules, ...current } = planModuleProgress(modules);
  const percent = totalModules > 0 ? Math.round((100 * doneModules) / totalModules) : pct;
  const idleDays = updatedAt > 0 ? Math.floor((now / 1000 - updatedAt) / 86_400) : 0;
  const stage =
    current.currentIndex === null
      ? t('teacher.kb_plan_all_done')
      : t('teacher.kb_plan_stage', {
          index: current.currentIndex,
          name: current.currentName || '—',
          done: current.kpDone,
          total: current.kpTotal,
          count: current.kpTotal,
        });
  return (
    <View style={styles.plan}>
      <View style={styles.head}>
        <Text numberOfLines={1} strong style={styles.title}>
          {title}
        </Text>
        <Text kind="note" color="textSecondary">
          {t('teacher.kb_plan_modules', { done: doneModules, total: totalModules, count: totalModules })}
        </Text>
      </View>
      <Meter percent={percent} color={percent >= 100 ? colors.success : colors.warning} />
      <Text kind="note" color="textSecondary">
        {stage}
        {assignedFrom && t('teacher.kb_plan_assigned', { teacher: assignedFrom })}
      </Text>
      {idleDays >= stalledAfterDays && (
        <View style={styles.badge}>
          <LevelBadge label={t('teacher.kb_plan_stall', { n: idleDays })} level="warn" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  plan: { gap: spacing.xs },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { flex: 1 },
  badge: { flexDirection: 'row' },
});
