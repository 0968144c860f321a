/*
 * Lists the classes under their grades, each with its student count and buttons to rename and
 * delete, and ends with the number of students in no class. It changes nothing itself: adding,
 * renaming and deleting are passed to the caller, and the sheet stays open until the caller
 * removes it. `query` tells whether the classes have loaded, while the rows come from `classes`
 * and `students`, so the caller must keep these in step.
 */
import { StyleSheet, View } from 'react-native';

import { NotLoaded, type Loading } from '@/components/frame/Loaded';
import { Button } from '@/components/ui/Button';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import type { TeacherClass, TeacherStudent } from '@/lib/teacher/classes/client';
import { groupCounts } from '@/lib/teacher/classes/roster';

interface ClassManageSheetProps {
  /** Where the classes come from. */
  query: Loading;
  classes: readonly TeacherClass[];
  students: readonly TeacherStudent[];
  /**
   * The button for this stays in the footer whether or not the classes have loaded.
   */
  onAdd: () => void;
  /**
   * Gets the whole row, not just its id, because the form that follows starts from its grade and
   * name.
   */
  onRename: (row: TeacherClass) => void;
  /**
   * Called straight from the button, without a question, so the caller has to ask before it
   * deletes.
   */
  onDelete: (row: TeacherClass) => void;
  onClose: () => void;
}

/** All classes by grade, to rename and delete. */
export function ClassManageSheet({
  query,
  classes,
  students,
  onAdd,
  onRename,
  onDelete,
  onClose,
}: ClassManageSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // `grades` holds pairs of a grade and its classes. `unassigned` is worked out from the two
  // lists, unlike the count on each row, which comes with the class as `student_count`.
  const { grades, unassigned } = groupCounts(classes, students);
  // Kept apart from the static styles because the colour depends on the theme, which is known only
  // while rendering.
  const line = { borderColor: colors.borderStrong };

  // Undefined data means not loaded, which differs from loaded but empty: the first shows
  // `NotLoaded`, the second the notice that there are no classes. The row for unassigned students
  // waits for the data as well, since a 0 before then would be read as a real count.
  return (
    <BottomSheet
      visible
      title={t('teacher.class_manage')}
      onClose={onClose}
      footer={<Button label={t('teacher.add_class')} onPress={onAdd} style={styles.add} />}
    >
      {query.data === undefined ? (
        <NotLoaded small query={query} />
      ) : (
        grades.length === 0 && <ListNotice text={t('teacher.no_classes')} />
      )}
      {grades.map(([grade, entries]) => (
        <View key={grade}>
          <View style={styles.grade}>
            <Text kind="note" strong color="textSecondary" style={styles.grow}>
              {grade}
            </Text>
            <Text kind="note" color="textSecondary">
              {t('teacher.n_classes', { n: entries.length })}
            </Text>
          </View>
          {entries.map((row) => (
            <View key={row.id} style={[styles.row, line]}>
              <View style={styles.grow}>
                <Text numberOfLines={1} strong>
                  {row.name}
                </Text>
                <Text kind="note" color="textSecondary">
                  {t('teacher.n_students', { n: row.student_count })}
                </Text>
              </View>
              <Button
                kind="link"
                icon="pencil"
                label={t('teacher.rename')}
                labelSize={13}
                onPress={() => onRename(row)}
              />
              <Button
                kind="link"
                destructive
                icon="trash"
                label={t('teacher.delete')}
                labelSize={13}
                onPress={() => onDelete(row)}
              />
            </View>
          ))}
        </View>
      ))}
      {query.data !== undefined && (
        <View style={[styles.row, line]}>
          <Text color="textSecondary" style={styles.grow}>
            {t('teacher.unassigned')}
          </Text>
          <Text kind="note" color="textSecondary">
            {t('teacher.n_students', { n: unassigned })}
          </Text>
        </View>
      )}
    </BottomSheet>
  );
}

/**
 * `grow` takes up the free width, which pushes counts and buttons to the end of their row.
 */
const styles = StyleSheet.create({
  grow: { flex: 1 },
  grade: { flexDirection: 'row', paddingTop: spacing.md, paddingBottom: spacing.sm },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  add: { marginTop: spacing.base },
});
