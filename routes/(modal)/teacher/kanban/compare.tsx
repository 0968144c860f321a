import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { List } from '@/components/frame/List';
import { ClassScreen } from '@/components/teacher/board/ClassScreen';
import { EmptyState } from '@/components/ui/EmptyState';
import { Meter } from '@/components/ui/figures/Meter';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { boardErrorText } from '@/lib/teacher/board/classBoard';
import {
  COMPARE_SORTS,
  compareBarPct,
  compareStats,
  compareValue,
  type CompareRow,
  type CompareSort,
} from '@/lib/teacher/board/compare';
import { useCompare, type ClassWindow } from '@/lib/teacher/board/queries';

/** The students of a class in the order of one measure. */
export default function TeacherKanbanCompareScreen() {
  const { t } = useTranslation();
  return (
    <ClassScreen title={t('teacher.kb_btn_compare')}>
      {(of, openStudent) => <Ranking of={of} onOpen={openStudent} />}
    </ClassScreen>
  );
}

function Ranking({ of, onOpen }: { of: ClassWindow; onOpen: (student: CompareRow) => void }) {
  const { t } = useTranslation();
  const [sort, setSort] = useState<CompareSort>('avg');
  const compared = useCompare(of, sort);
  const rows = compared.data?.rows ?? [];
  const scale = {
    days: compared.data?.days ?? of.days,
    mostWrong: Math.max(0, ...rows.map(({ weakTop1 }) => weakTop1?.err ?? 0)),
  };
  const stats = compareStats(rows, sort);
  return (
    <List
      query={compared}
      items={rows}
      keyOf={({ userId }) => userId}
      explain={(error) => boardErrorText(t, error)}
      empty={<EmptyState icon="users" text={t('teacher.kb_cmp_empty')} />}
      header={
        rows.length > 0 ? (
          <ViewSwitch
            kind="radio"
            views={COMPARE_SORTS.map((value) => ({ value, label: t(`teacher.kb_sort_${value}`) }))}
            current={sort}
            onChange={setSort}
          />
        ) : null
      }
      footer={
        rows.length > 0 ? (
          <View style={styles.foot}>
            <Text kind="note" color="textSecondary" centered>
              {stats ? t('teacher.kb_cmp_stats', stats) : t('teacher.kb_cmp_stats_none')}
            </Text>
            <Text kind="note" color="textSecondary" centered>
              {t('teacher.kb_cmp_note')}
            </Text>
          </View>
        ) : null
      }
      renderItem={(student, index) => (
        <Place
          position={index + 1}
          student={student}
          sort={sort}
          percent={compareBarPct(student, sort, scale)}
          onPress={() => onOpen(student)}
        />
      )}
    />
  );
}

interface PlaceProps {
  position: number;
  student: CompareRow;
  sort: CompareSort;
  percent: number;
  onPress: () => void;
}

function Place({ position, student, sort, percent, onPress }: PlaceProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const value = compareValue(student, sort);
  const isLow = sort === 'avg' && value !== null && value < 60;
  const inWords = sort === 'active' ? t('teacher.kb_value_days', { n: value ?? 0 }) : value;
  return (
    <ListCard
      avatar={String(position)}
      title={student.name}
      subtitle={sort === 'weak' ? student.weakTop1?.label : undefined}
      right={
        <Text
          strong
          color={isLow ? 'dangerText' : value === null ? 'textMuted' : 'text'}
          style={styles.value}
        >
          {inWords ?? '—'}
        </Text>
      }
      onPress={onPress}
    >
      <Meter percent={percent} color={isLow ? colors.error : colors.primary} style={styles.bar} />
    </ListCard>
  );
}

const styles = StyleSheet.create({
  // As wide in every row, so that the bars are too.
  value: { minWidth: 44, textAlign: 'right' },
  bar: { marginTop: spacing.xs },
  foot: { gap: spacing.sm, paddingVertical: spacing.md },
});
