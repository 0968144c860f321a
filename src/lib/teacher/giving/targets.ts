import type { Translate } from '@/i18n';
import { className, type TeacherClass, type TeacherStudent } from '@/lib/teacher/classes/client';
import { cut } from '@/lib/text';

/** Who gets something: whole classes, or single students. */
export interface AssignTarget {
  /** Both in the order in which they were chosen. */
  classIds: readonly number[];
  studentIds: readonly string[];
}

/** Without whoever is no longer there. */
export const keepTarget = (
  { classIds, studentIds }: AssignTarget,
  classes: readonly TeacherClass[],
  students: readonly TeacherStudent[],
): AssignTarget => ({
  classIds: classIds.filter((chosen) => classes.some(({ id }) => id === chosen)),
  studentIds: studentIds.filter((chosen) => students.some(({ user_id }) => user_id === chosen)),
});

/** Names the classes, or counts the students. Empty where nobody is chosen. */
export function targetLabel(t: Translate, target: AssignTarget, classes: readonly TeacherClass[]): string {
  const { classIds, studentIds } = target;
  if (classIds.length) return classIds.map((id) => className(t, classes, id)).join('、');
  return studentIds.length ? t('teacher.n_students', { n: studentIds.length }) : '';
}

export const targetCount = ({ classIds, studentIds }: AssignTarget, classes: readonly TeacherClass[]) =>
  classIds.length ? countIn(classes, classIds) : studentIds.length;

const countIn = (classes: readonly TeacherClass[], classIds: readonly number[]) =>
  classes.reduce((sum, { id, student_count }) => sum + (classIds.includes(id) ? student_count : 0), 0);

/** What the button says that ends the choice, with all that is chosen by then. */
export function confirmLabel(t: Translate, target: AssignTarget, classes: readonly TeacherClass[]): string {
  const { classIds, studentIds } = target;
  const label = t('teacher.confirm_assign');
  if (!classIds.length && !studentIds.length) return label;
  const picked = studentIds.length;
  const names = classes.filter(({ id }) => classIds.includes(id)).map(({ display }) => display);
  const n = countIn(classes, classIds) || picked;
  // The number of students stays in sight behind them.
  const chosen = cut(names.join(' + '), 40) || t('teacher.n_students_selected', { n: picked });
  return `${label} · ${t('teacher.confirm_assign_to', { target: chosen, n })}`;
}

/** A line of the list from which students are picked. */
export type PickerRow = PickerGroup | { kind: 'student'; key: string; student: TeacherStudent; level: 1 | 2 };

export interface PickerGroup {
  kind: 'grade' | 'class';
  key: string;
  /** Empty for students and classes that belong nowhere. */
  label: string;
  /** Its students. */
  ids: string[];
  isFolded: boolean;
}

/** All students by grade and class, without those in groups that are folded; who is in no class comes last. */
export function pickerRows(
  classes: readonly TeacherClass[],
  students: readonly TeacherStudent[],
  folded: ReadonlySet<string>,
): PickerRow[] {
  const inClass = new Map<number | null, TeacherStudent[]>(classes.map(({ id }) => [id, []]));
  const withoutClass: TeacherStudent[] = [];
  for (const student of students) (inClass.get(student.class_id) ?? withoutClass).push(student);
  const grades = new Map<string, TeacherClass[]>();
  for (const row of classes) grades.set(row.grade, [...(grades.get(row.grade) ?? []), row]);

  const rows: PickerRow[] = [];
  /** Tells whether what is in the group shows. */
  function addGroup(kind: PickerGroup['kind'], key: string, label: string, members: TeacherStudent[]) {
    const isFolded = folded.has(key);
    rows.push({ kind, key, label, ids: members.map(({ user_id }) => user_id), isFolded });
    return !isFolded;
  }
  const addStudents = (members: TeacherStudent[], level: 1 | 2) => {
    for (const student of members)
      rows.push({ kind: 'student', key: `s:${student.user_id}`, student, level });
  };

  for (const [grade, entries] of grades) {
    const members = entries.flatMap(({ id }) => inClass.get(id) ?? []);
    if (!addGroup('grade', `g:${grade}`, grade, members)) continue;
    for (const { id, display } of entries) {
      const own = inClass.get(id) ?? [];
      if (addGroup('class', `c:${id}`, display, own)) addStudents(own, 2);
    }
  }
  if (withoutClass.length && addGroup('grade', 'none', '', withoutClass)) addStudents(withoutClass, 1);
  return rows;
}

/** How much of a group is ticked. An empty one is not. */
export function tickOf(ids: readonly string[], picked: ReadonlySet<string>): boolean | 'mixed' {
  const count = ids.filter((id) => picked.has(id)).length;
  return count > 0 && (count === ids.length || 'mixed');
}

export function withTicks(picked: ReadonlySet<string>, ids: readonly string[], isTicked: boolean) {
  const next = new Set(picked);
  for (const id of ids) {
    if (isTicked) next.add(id);
    else next.delete(id);
  }
  return next;
}
