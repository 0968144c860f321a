import type { Paper } from '../exams';
import type { Person } from '../people';
import { nowSeconds, Refusal, type Call } from '../requests';
import type { World } from '../world';
import { isOver, marksOf, newTask, statusOf, type ExamTask } from './examTasks';

/** All that classes, homework and reports are worked out from. */
export interface School {
  classes: SchoolClass[];
  pupils: Pupil[];
  /** What each teacher teaches, by their id. */
  subjects: Record<number, string>;
  /** Students have papers too, to practise with. */
  papers: Paper[];
  assignments: Assignment[];
  /** Given to classes that had no students yet. */
  waiting: Gift[];
}

export interface SchoolClass {
  id: number;
  grade: string;
  name: string;
  join_code: string;
  /** Their ids. The first made the class. */
  teachers: number[];
}

/** A student as the school knows them. */
export interface Pupil {
  user_id: number;
  /** As the teacher or the student wrote it. */
  real_name: string;
  class_id: number | null;
  /** Whose roster the student is on, by their ids. */
  teachers: number[];
  /** Minutes of learning by day, today first. */
  minutes: number[];
}

/** Something that a teacher gave to one student, also where it went to a whole class. */
export interface Assignment {
  id: number;
  teacher: number;
  kind: 'exam' | 'mastery' | 'kb' | 'book';
  /** The id of the paper, path, knowledge base or book. */
  resource_ref: string;
  title: string;
  student_user_id: number;
  /** The class that it was given to; `null` for students who were picked by hand. */
  class_id: number | null;
  /** In Unix seconds. */
  created_at: number;
  /** Taken back: the student no longer sees it, but marks stay. */
  revoked: boolean;
  /** For papers only. */
  task?: ExamTask;
}

type Gift = Pick<Assignment, 'teacher' | 'kind' | 'resource_ref' | 'title' | 'class_id'> & {
  /** For papers only. */
  task?: Pick<ExamTask, 'content' | 'deadline_ts'>;
};

export function assign({ assignments, waiting }: School, gift: Gift, students: number[]): Assignment[] {
  if (gift.class_id !== null && students.length === 0) waiting.push(gift);
  const { teacher, kind, resource_ref, title, class_id } = gift;
  const lastId = Math.max(0, ...assignments.map(({ id }) => id));
  const given = students.map((student_user_id, index) => ({
    id: lastId + index + 1,
    teacher,
    kind,
    resource_ref,
    title,
    student_user_id,
    class_id,
    created_at: nowSeconds(),
    revoked: false,
    task: gift.task && newTask(gift.task),
  }));
  assignments.push(...given);
  return given;
}

/** Newcomers get the teachers of the class, and its work that can still be done. */
export function joinClass(school: School, pupil: Pupil, { id, teachers }: SchoolClass) {
  pupil.class_id = id;
  pupil.teachers = [...new Set([...pupil.teachers, ...teachers])];
  const nameOf = ({ teacher, kind, resource_ref }: Gift) => `${teacher} ${kind} ${resource_ref}`;
  const held = new Set(assignmentsOf(school, pupil).map(nameOf));
  const waiting = school.waiting.filter(({ class_id }) => class_id === id);
  // From now on, these are the newcomer's, who passes them on in the same way.
  school.waiting = school.waiting.filter(({ class_id }) => class_id !== id);
  const ofClass = school.assignments.filter(({ class_id, revoked }) => class_id === id && !revoked);
  for (const given of [...ofClass, ...waiting]) {
    if (held.has(nameOf(given)) || (given.task && isOver(given.task))) continue;
    held.add(nameOf(given));
    assign(school, given, [pupil.user_id]);
  }
}

/** What the student sees. */
export const assignmentsOf = ({ assignments }: School, { user_id }: Pupil) =>
  assignments.filter(({ student_user_id, revoked }) => student_user_id === user_id && !revoked);

/** How many papers the student has yet to hand in. */
export const pendingExams = (school: School, pupil: Pupil) =>
  assignmentsOf(school, pupil).filter(
    ({ task }) => task && ['assigned', 'in_progress'].includes(statusOf(task)),
  ).length;

/** The marks of all papers that the student got back, each with its time. */
export const marksGiven = ({ assignments }: School, { user_id }: Pupil) =>
  assignments.flatMap(({ student_user_id, task }) =>
    student_user_id === user_id && task && statusOf(task) === 'graded'
      ? marksOf(task).map((mark) => ({ ...mark, at: task.marked_at ?? 0 }))
      : [],
  );

/** The person's record at the school, made when it is first needed. */
export function pupilOf({ school }: World, { user_id, real_name }: Person): Pupil {
  let found = school.pupils.find((known) => known.user_id === user_id);
  if (!found) {
    found = { user_id, real_name, class_id: null, teachers: [], minutes: [] };
    school.pupils.push(found);
  }
  return found;
}

export const rosterOf = ({ school }: World, c: Call) =>
  school.pupils.filter(({ teachers }) => teachers.includes(c.var.person.user_id));

/** The student whom a teacher asks for, if on their roster. */
export function findPupil(world: World, c: Call): Pupil {
  const found = rosterOf(world, c).find(({ user_id }) => String(user_id) === c.req.param('id'));
  const text = ['This student is not on your roster', '该学生不在你的名册中'] as const;
  if (!found) throw new Refusal(404, text, { code: 'not_your_student' });
  return found;
}

/** The class that a teacher asks for, if they have a part in it. */
export function findClass({ school }: World, c: Call): SchoolClass {
  const asked = Number(c.req.param('id') ?? c.req.query('class_id'));
  const found = school.classes.find(
    ({ id, teachers }) => id === asked && teachers.includes(c.var.person.user_id),
  );
  const text = ['This class no longer exists', '该班级不存在或已解散'] as const;
  if (!found) throw new Refusal(404, text, { code: 'class_not_found' });
  return found;
}

export const pupilsIn = ({ school }: World, { id }: SchoolClass) =>
  school.pupils.filter(({ class_id }) => class_id === id);

export const displayOf = ({ grade, name }: SchoolClass) => grade + name;

/** Teachers as students and colleagues see them. */
export const teacherCards = ({ people, school }: World, ids: number[]) =>
  people
    .filter(({ user_id }) => ids.includes(user_id))
    .map(({ user_id, display_name, username }) => ({
      user_id,
      display_name,
      username,
      subject: school.subjects[user_id] ?? '',
    }));
