import type { TeacherClass, TeacherStudent } from './client';

/** All students, those in no class, or those of the class with this id. */
export type ClassFilter = 'all' | 'none' | number;
export type StatusFilter = 'all' | 'unsubmitted' | 'active7';

interface Roster {
  classes: readonly TeacherClass[];
  students: readonly TeacherStudent[];
  /** Who learned in the last days; `undefined` until that is known. */
  active: ReadonlySet<string> | undefined;
}

/** The students to show, and how many each other choice would show. */
export function filterRoster(roster: Roster, ofClass: ClassFilter, status: StatusFilter) {
  const { classes, students, active } = roster;
  const perClass = new Map<ClassFilter, number>(classes.map(({ id }) => [id, 0]));
  /** A class that is gone counts as none. */
  const classOf = ({ class_id }: TeacherStudent) =>
    class_id !== null && perClass.has(class_id) ? class_id : 'none';
  for (const student of students) perClass.set(classOf(student), (perClass.get(classOf(student)) ?? 0) + 1);

  const inClass = ofClass === 'all' ? students : students.filter((student) => classOf(student) === ofClass);
  const byStatus: Record<StatusFilter, readonly TeacherStudent[]> = {
    all: inClass,
    unsubmitted: inClass.filter(({ pending_exam_count }) => pending_exam_count > 0),
    active7: active ? inClass.filter(({ user_id }) => active.has(user_id)) : inClass,
  };
  return {
    shown: byStatus[status],
    countIn: (choice: ClassFilter) => (choice === 'all' ? students.length : (perClass.get(choice) ?? 0)),
    countOf: (choice: StatusFilter) =>
      choice === 'active7' && !active ? undefined : byStatus[choice].length,
  };
}

/** The filter for a new list of classes: one that is gone can't stay, and an only one is chosen by itself. */
export function keepFilter(filter: ClassFilter, classes: readonly TeacherClass[]): ClassFilter {
  const isGone = typeof filter === 'number' && !classes.some(({ id }) => id === filter);
  const [only] = classes;
  if (filter !== 'all' && !isGone) return filter;
  return only && classes.length === 1 ? only.id : 'all';
}

/** The classes by grade, each with as many students as the roster knows there. */
export function groupCounts(classes: readonly TeacherClass[], students: readonly TeacherStudent[]) {
  const counts = new Map<number | null, number>();
  for (const { class_id } of students) counts.set(class_id, (counts.get(class_id) ?? 0) + 1);
  const grades = new Map<string, TeacherClass[]>();
  for (const row of classes) {
    const entry = { ...row, student_count: counts.get(row.id) ?? row.student_count };
    grades.set(row.grade, [...(grades.get(row.grade) ?? []), entry]);
  }
  return { grades: [...grades], unassigned: counts.get(null) ?? 0 };
}

export const gradesOf = (classes: readonly TeacherClass[]): string[] => [
  ...new Set(classes.map(({ grade }) => grade).filter(Boolean)),
];
