import { StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Text } from '@/components/ui/Text';
import { spacing, toneColors } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ReportAssignment } from '@/lib/teacher/reports/studentReport';
import { formatRelative, useNow } from '@/lib/time';

const statusTones = { stalled: 'bad', completed: 'good', in_progress: 'busy' } as const;

/** How far a student is with something that a teacher gave them. */
export function AssignRow({ item }: { item: ReportAssignment }) {
  const { t } = useTranslation();
  const now = useNow();
  const { title, assigned_at, done, total, pct, status } = item;
  const tone = statusTones[status];
  const date = formatRelative(t, assigned_at, now);
  const progress =
    done === null ? '—' : t('teacher.plan_progress', { done, total: total ?? 0, count: total ?? 0 });
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text numberOfLines={1}>{title}</Text>
        <Text kind="caption" color="textSecondary">
          {date ? t('teacher.assigned_on', { date }) : '—'} · {progress}
        </Text>
      </View>
      <View style={styles.state}>
        <Badge label={t(`teacher.status_${status}`)} tone={tone} />
        <Text kind="note" strong color={toneColors[tone].ink}>
          {pct === null ? '—' : `${pct}%`}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  state: { alignItems: 'flex-end', gap: 2 },
});
