import type { TeacherClass, TeacherStudent } from '@/lib/teacher/classes/client';

import { confirmLabel, pickerRows, targetCount, targetLabel, tickOf } from './targets';

const t = (key: string, values: object | string = {}) => [key.slice(8), ...Object.values(values)].join(' ');
const classOf = (id: number, grade: string, student_count = 0) =>
  ({ id, grade, display: `C${id}`, student_count }) as TeacherClass;
const studentOf = (user_id: string, class_id: number | null) => ({ user_id, class_id }) as TeacherStudent;

const classes = [classOf(1, 'A', 20), classOf(2, ''), classOf(3, 'A', 25)];
const students = [studentOf('a', 3), studentOf('b', null), studentOf('c', 1), studentOf('d', 9)];
const show = (folded: string[]) =>
  pickerRows(classes, students, new Set(folded)).map((row) =>
    row.kind === 'student' ? row.key : `${row.key}(${row.ids.join('')})`,
  );

test('students stand under their grade and class, and fold with them', () => {
  expect(show([])).toEqual([
    ...['g:A(ca)', 'c:1(c)', 's:c', 'c:3(a)', 's:a'],
    ...['g:()', 'c:2()', 'none(bd)', 's:b', 's:d'],
  ]);
  expect(show(['g:A', 'c:2', 'none'])).toEqual(['g:A(ca)', 'g:()', 'c:2()', 'none(bd)']);
  expect(pickerRows([], [], new Set())).toEqual([]);
});

test('a group is ticked, partly ticked or not', () => {
  const picked = new Set(['a', 'b']);
  expect([['a', 'b'], ['a', 'c'], ['c'], []].map((ids) => tickOf(ids, picked))).toEqual([
    true,
    'mixed',
    false,
    false,
  ]);
});

test('who is chosen, in words', () => {
  const both = { classIds: [3, 1], studentIds: [] };
  expect([targetLabel(t, both, classes), targetCount(both, classes)]).toEqual(['C3、C1', 45]);
  const labels = [
    { classIds: [], studentIds: [] },
    both,
    { classIds: [], studentIds: ['a', 'b', 'c'] },
    { classIds: [2], studentIds: [] },
  ].map((target) => confirmLabel(t, target, classes));
  expect(labels).toEqual([
    'confirm_assign',
    'confirm_assign · confirm_assign_to C1 + C3 45',
    'confirm_assign · confirm_assign_to n_students_selected 3 3',
    'confirm_assign · confirm_assign_to C2 0',
  ]);

  const long = { ...classOf(4, 'A', 31), display: 'Evening class '.repeat(6) };
  expect(confirmLabel(t, { classIds: [4], studentIds: [] }, [long])).toMatch(/^.{50,80}… 31$/);
});
