/*
 * Offers the classes by grade as radio rows, after a first row for no class at all. A press
 * reports the id, or `null`, through `onPick` and does nothing more: the caller stores the choice
 * and closes the sheet. The current choice is only marked, so pressing it again reports it again.
 */
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import type { TeacherClass, TeacherStudent } from '@/lib/teacher/classes/client';
import { groupCounts } from '@/lib/teacher/classes/roster';

interface ClassPickerSheetProps {
  classes: readonly TeacherClass[];
  students: readonly TeacherStudent[];
  /** `null` for none. */
  current: number | null;
  /**
   * Gives an id and not the class, so a caller that needs the class looks it up in its own list.
   */
  onPick: (classId: number | null) => void;
  /** Offers to make a new class. */
  onCreate?: () => void;
  onClose: () => void;
}

/** One class out of all, or none. */
export function ClassPickerSheet({
  classes,
  students,
  current,
  onPick,
  onCreate,
  onClose,
}: ClassPickerSheetProps) {
  const { t } = useTranslation();
  // Gives the classes by grade, and the count for the row that stands for no class.
  const { grades, unassigned } = groupCounts(classes, students);
  // Draws both kinds of row. Since `null` is an ordinary value here, a `current` of `null` marks
  // the first row through the same comparison: with `current` 12, only the row with id 12 is
  // checked.
  const row = (id: number | null, label: string, count: number) => (
    <ChoiceRow
      key={id}
      kind="radio"
      checked={id === current}
      label={label}
      note={String(count)}
      onPress={() => onPick(id)}
    />
  );

  return (
    <BottomSheet
      visible
      title={t('teacher.pick_class')}
      onClose={onClose}
      footer={
        <View style={styles.footer}>
          {onCreate && <Button kind="outlined" label={t('teacher.new_class')} onPress={onCreate} />}
          <Button kind="quiet" label={t('common.cancel')} onPress={onClose} />
        </View>
      }
    >
      {row(null, t('teacher.unassigned'), unassigned)}
      {grades.map(([grade, entries]) => (
        <View key={grade}>
          <Text kind="note" strong color="textSecondary" style={styles.grade}>
            {grade}
          </Text>
          {entries.map(({ id, display, student_count }) => row(id, display, student_count))}
        </View>
      ))}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  grade: { paddingTop: spacing.md, paddingBottom: spacing.xs, paddingHorizontal: spacing.md },
  footer: { gap: spacing.sm, paddingTop: spacing.base },
});
