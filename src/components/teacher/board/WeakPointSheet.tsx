import { StyleSheet, View } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { Badge } from '@/components/ui/figures/Badge';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { boardErrorText, kpDetailTypeKey, type KpWeakDetailRow } from '@/lib/teacher/board/classBoard';
import { useWeakDetails, type ClassWindow } from '@/lib/teacher/board/queries';

interface WeakPointSheetProps {
  of: ClassWindow;
  point: string;
  onClose: () => void;
}

/** The questions in which a knowledge point went wrong. */
export function WeakPointSheet({ of, point, onClose }: WeakPointSheetProps) {
  const { t } = useTranslation();
  const questions = useWeakDetails(of, point);
  return (
    <BottomSheet visible title={point} onClose={onClose}>
      <Text kind="note" color="textSecondary">
        {t('teacher.kb_drill_sub', { days: of.days })}
      </Text>
      <Loaded small query={questions} explain={(error) => boardErrorText(t, error)}>
        {({ rows }) =>
          rows.length > 0 ? (
            rows.map((row) => <Question key={`${row.paperId} ${row.id}`} row={row} />)
          ) : (
            <ListNotice text={t('teacher.kb_drill_empty')} />
          )
        }
      </Loaded>
    </BottomSheet>
  );
}

function Question({ row }: { row: KpWeakDetailRow }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const type = kpDetailTypeKey(row.type);
  const facts = [
    row.no > 0 && t('teacher.kb_drill_no', { no: row.no }),
    type && t(type),
    t('teacher.kb_drill_people', { n: row.students }),
    t('teacher.kb_drill_wrong', { err: row.wrong, total: row.graded }),
  ];
  return (
    <View accessible style={[styles.row, { borderColor: colors.borderStrong }]}>
      <View style={styles.texts}>
        <Text numberOfLines={2}>{row.title ? `《${row.title}》` : t('teacher.kb_exam_fallback_title')}</Text>
        <Text kind="note" color="textSecondary">
          {facts.filter(Boolean).join(' · ')}
        </Text>
      </View>
      {row.band && <Badge label={row.band} tone="quiet" />}
      <Text strong color={row.wrongRate !== null && row.wrongRate >= 60 ? 'dangerText' : 'text'}>
        {row.wrongRate === null ? '—' : `${row.wrongRate}%`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.md,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  texts: { flex: 1, gap: 2 },
});
