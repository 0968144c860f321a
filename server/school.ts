import type { Person } from './people';
import type { World } from './world';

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
  pending_exams: number;
  /** Minutes of learning by day, today first. */
  minutes: number[];
}

export interface Assignment {
  id: number;
  teacher: number;
  kind: string;
  resource_ref: string;
  title: string;
  student_user_id: number;
  created_at: number;
}

export interface School {
  classes: SchoolClass[];
  pupils: Pupil[];
  assignments: Assignment[];
}

const teacher = 1002;

export const sampleSchool = (): School => ({
  classes: [
    { id: 1, grade: '八年级', name: '2班', join_code: '428610', teachers: [teacher] },
    { id: 2, grade: '八年级', name: '5班', join_code: '735920', teachers: [teacher] },
  ],
  pupils: [
    pupil({
      user_id: 1001,
      real_name: '林小雨',
      class_id: 1,
      pending_exams: 2,
      minutes: [25, 40, 0, 35, 20],
    }),
    pupil({ user_id: 1005, real_name: '赵一鸣', class_id: 1, minutes: [0, 0, 0, 0, 15, 30] }),
    pupil({ user_id: 1006, real_name: '孙若曦', class_id: 2, minutes: [50, 45, 60, 30] }),
  ],
  assignments: [],
});

/** On the sample teacher's roster, unless another is named. */
function pupil(known: Partial<Pupil> & Pick<Pupil, 'user_id'>): Pupil {
  return { real_name: '', class_id: null, teachers: [teacher], pending_exams: 0, minutes: [], ...known };
}

/** The person's record at the school, made when it is first needed. */
export function pupilOf({ school }: World, { user_id, real_name }: Person): Pupil {
  let found = school.pupils.find((known) => known.user_id === user_id);
  if (!found) school.pupils.push((found = pupil({ user_id, real_name, teachers: [] })));
  return found;
}

export const pupilsIn = ({ school }: World, { id }: SchoolClass) =>
  school.pupils.filter(({ class_id }) => class_id === id);

export const displayOf = ({ grade, name }: SchoolClass) => grade + name;

/** Teachers as students and colleagues see them. */
export const teacherCards = (world: World, ids: number[]) =>
  world.people
    .filter(({ user_id }) => ids.includes(user_id))
    .map(({ user_id, display_name, username }) => ({ user_id, display_name, username, subject: '' }));
