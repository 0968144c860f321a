/*
 * Offers two chips, one to manage classes and one to join by code, and holds the sheets that they
 * open. Managing leads on to a form for a new or renamed class, or to a dialog before a deletion.
 * Two pieces of state keep track of this: `sheet` for the lower level and `form` for what lies
 * over it. The lists come in as props and aren't changed here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Loading } from '@/components/frame/Loaded';
import { Chip } from '@/components/ui/fields/Chip';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { useDeleteClass } from '@/lib/teacher/classes/changes';
import type { TeacherClass, TeacherStudent } from '@/lib/teacher/classes/client';
import { gradesOf } from '@/lib/teacher/classes/roster';

import { ClassFormSheet } from './ClassFormSheet';
import { ClassManageSheet } from './ClassManageSheet';
import { JoinClassSheet } from './JoinClassSheet';

interface ClassToolsProps {
  /** Where the classes come from. */
  query: Loading;
  classes: readonly TeacherClass[];
  students: readonly TeacherStudent[];
  /** The class that is looked at: a new one begins with its grade. */
  selected?: TeacherClass;
}

/** The ways to make and change classes, and to join a colleague's. */
export function ClassTools({ query, classes, students, selected }: ClassToolsProps) {
  const { t } = useTranslation();
  // One value for both sheets, so they can't be open together. It is left alone when the form
  // opens and closes, which is why the list is there again afterwards.
  const [sheet, setSheet] = useState<'manage' | 'join' | null>(null);
  /** Lies above the list of classes. Without a class, it makes a new one. */
  const [form, setForm] = useState<{ renamed?: TeacherClass } | null>(null);
  const { mutateAsync: deleteClass } = useDeleteClass();

  // Asks first, and words the question by whether the class still has students: with a
  // `student_count` of 3 the message can name the 3, with 0 it is the one for an empty class.
  function askToDelete({ id, display, student_count }: TeacherClass) {
    void dialog.confirm({
      title: t('teacher.delete'),
      message: t(student_count > 0 ? 'teacher.delete_class_confirm' : 'teacher.delete_class_empty', {
        cls: display,
        n: student_count,
      }),
      confirmText: t('teacher.delete'),
      destructive: true,
      // Hands the promise to the dialog, so the dialog can follow how the deletion goes.
      action: () => deleteClass(id),
    });
  }

  // `selected` gives its grade to the form in either case, but `ClassFormSheet` uses it only
  // without `renamed`, so renaming a class from another grade still starts with that class's own
  // grade.
  return (
    <View style={styles.chips}>
      <Chip icon="settings2" label={t('teacher.class_manage')} onPress={() => setSheet('manage')} />
      <Chip icon="link" label={t('teacher.join_by_code')} onPress={() => setSheet('join')} />
      {sheet === 'join' && <JoinClassSheet onClose={() => setSheet(null)} />}
      {sheet === 'manage' && (
        <ClassManageSheet
          query={query}
          classes={classes}
          students={students}
          onAdd={() => setForm({})}
          onRename={(renamed) => setForm({ renamed })}
          onDelete={askToDelete}
          onClose={() => setSheet(null)}
        />
      )}
      {form && (
        <ClassFormSheet
          renamed={form.renamed}
          grade={selected?.grade}
          grades={gradesOf(classes)}
          onClose={() => setForm(null)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});
