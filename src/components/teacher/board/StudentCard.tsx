import { StyleSheet, View } from 'react-native';

import { Stat } from '@/components/ui/figures/Stat';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { digestChip, mistakeChips, type CompareRow } from '@/lib/teacher/board/compare';

import { LevelBadge } from './LevelBadge';

/** How one student of a class is doing, at a glance. */
export function StudentCard({ student, onPress }: { student: CompareRow; onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { name, avg, pendingCount, submitRate, activeDays } = student;
  const digest = digestChip(student);
  const chips = mistakeChips(student);
  return (
    <Pressable role="button" onPress={onPress} style={[styles.card, { backgroundColor: colors.surface }]}>
      <View style={styles.head}>
        <Text numberOfLines={1} size={16} strong style={styles.name}>
          {name}
        </Text>
        <LevelBadge label={t(digest.key)} level={digest.level} />
        <Icon name="chevronRight" size={18} color={colors.textMuted} />
      </View>
      <View style={styles.figures}>
        <Stat size={17} value={avg ?? '—'} label={t('teacher.kb_sort_avg')} />
        <Stat
          size={17}
          value={pendingCount}
          label={t('teacher.kb_lbl_pending')}
          color={pendingCount > 0 ? 'dangerText' : 'text'}
        />
        <Stat
          size={17}
          value={submitRate === null ? '—' : `${submitRate}%`}
          label={t('teacher.kb_kpi_submit')}
        />
        <Stat
          size={17}
          value={t('teacher.kb_value_days', { n: activeDays })}
          label={t('teacher.kb_lbl_active_days')}
        />
      </View>
      {chips.length > 0 && (
        <View style={styles.chips}>
          {chips.map(({ key, params, level }) => (
            <LevelBadge key={key} label={t(key, params)} level={level} />
          ))}
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.base, borderRadius: borderRadius.base, ...shadows.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  name: { flex: 1 },
  figures: { flexDirection: 'row', gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
});
