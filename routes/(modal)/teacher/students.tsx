import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { ClassCard } from '@/components/teacher/ClassCard';
import { ClassTools } from '@/components/teacher/ClassTools';
import { StudentMenu, type OpenStudent } from '@/components/teacher/StudentMenu';
import { StudentRow } from '@/components/teacher/StudentRow';
import { EmptyState } from '@/components/ui/EmptyState';
import { ChoiceField } from '@/components/ui/fields/ChoiceField';
import { ListNotice } from '@/components/ui/ListNotice';
import { readableWidth, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useChangeStudent } from '@/lib/teacher/classes/changes';
import { useRoster } from '@/lib/teacher/classes/queries';
import { filterRoster, keepFilter, type ClassFilter, type StatusFilter } from '@/lib/teacher/classes/roster';
import { useNow } from '@/lib/time';

/** Every student of a teacher, by class and by who needs attention. */
export default function TeacherStudentsScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const now = useNow();
  const { query, classes, students, active } = useRoster();
  const [classFilter, setClassFilter] = useClassFilter(classes);
  const [status, setStatus] = useState<StatusFilter>('all');
  const [open, setOpen] = useState<OpenStudent | null>(null);
  const { mutateAsync: move, isPending: isMoving, variables: moved } = useChangeStudent();

  const { shown, countIn, countOf } = filterRoster({ classes, students, active }, classFilter, status);
  const selected = classes.find(({ id }) => id === classFilter);
  const classNames = new Map(classes.map(({ id, display }) => [id, display]));
  const addStudent = () =>
    router.navigate({ pathname: '/(modal)/teacher/students/add', params: { open: classFilter } });

  const detail = (count: number | undefined) =>
    query.data === undefined || count === undefined ? '—' : String(count);
  const inClass = (value: ClassFilter, label: string) => ({ value, label, detail: detail(countIn(value)) });
  const withStatus = (value: StatusFilter, label: string) => ({
    value,
    label,
    detail: detail(countOf(value)),
  });

  return (
    <Screen
      title={t('teacher.students')}
      rightAction={{ icon: 'userPlus', label: t('teacher.add_student'), onPress: addStudent }}
    >
      <View style={styles.tools}>
        <View style={styles.filters}>
          <ChoiceField
            titled={false}
            title={t('teacher.select_class')}
            choices={[
              inClass('all', t('teacher.filter_classes_all')),
              ...classes.map(({ id, display }) => inClass(id, display)),
              inClass('none', t('teacher.unassigned')),
            ]}
            chosen={classFilter}
            onChoose={setClassFilter}
            style={styles.filter}
          />
          <ChoiceField
            titled={false}
            title={t('teacher.select_status')}
            choices={[
              withStatus('all', t('teacher.filter_all')),
              withStatus('unsubmitted', t('teacher.filter_unsubmitted')),
              withStatus('active7', t('teacher.filter_active7')),
            ]}
            chosen={status}
            onChoose={setStatus}
            style={styles.filter}
          />
        </View>
        <ClassTools query={query} classes={classes} students={students} selected={selected} />
      </View>
      <List
        // Another choice begins at the top, with few rows to draw at first.
        key={`${classFilter} ${status}`}
        query={query}
        items={shown}
        keyOf={({ user_id }) => user_id}
        header={selected ? <ClassCard shown={selected} linked={countIn(selected.id)} /> : null}
        empty={
          students.length > 0 ? (
            <ListNotice text={t('teacher.no_students_in_filter')} />
          ) : (
            <EmptyState
              icon="users"
              text={t('teacher.no_students_hint')}
              hint={t('teacher.no_students_subhint')}
              actionLabel={t('teacher.add_first_student')}
              onAction={addStudent}
            />
          )
        }
        renderItem={(student) => (
          <StudentRow
            student={student}
            className={classNames.get(student.class_id ?? 0) ?? student.class_display}
            now={now}
            busy={isMoving && moved.id === student.user_id}
            onMenu={() => setOpen({ student, step: 'menu' })}
          />
        )}
      />
      {open && (
        <StudentMenu open={open} onOpen={setOpen} classes={classes} students={students} onMove={move} />
      )}
    </Screen>
  );
}

/** The chosen class, as long as there is one. */
function useClassFilter(classes: Parameters<typeof keepFilter>[1]) {
  const [filter, setFilter] = useState(() => keepFilter('all', classes));
  const [known, setKnown] = useState(classes);
  if (known !== classes) {
    setKnown(classes);
    setFilter(keepFilter(filter, classes));
  }
  return [filter, setFilter] as const;
}

const styles = StyleSheet.create({
  tools: { ...readableWidth, gap: spacing.xs, paddingHorizontal: spacing.base, paddingTop: spacing.md },
  filters: { flexDirection: 'row', gap: spacing.sm },
  filter: { flex: 1 },
});
