/*
 * Checks the homework cycle against the sample school: which states the samples show, how one
 * paper goes from given to marked, and what a student receives on joining a class. Each test
 * builds its own school, so changes do not leak between them. Times are passed in where a state
 * depends on the clock, so no test has to wait.
 */
import { nowSeconds } from '../requests';
import { handIn, marksOf, statusOf } from './examTasks';
import { sampleSchool } from './samples';
import { assign, joinClass, marksGiven, pendingExams, type Pupil } from './school';

/**
 * Need not be in the school's list, as the functions tested here go by the user_id.
 */
const newPupil = (user_id: number): Pupil => ({
  user_id,
  real_name: '',
  class_id: null,
  teachers: [],
  minutes: [],
});

test('the samples show homework in every state', () => {
  // Assignments without a task, such as books and plans, are skipped, so the lists below hold
  // exams only, in the order they were given.
  const statesOf = (student: number) =>
    sampleSchool().assignments.flatMap(({ student_user_id, revoked, task }) =>
      student_user_id === student && task ? [revoked ? 'revoked' : statusOf(task)] : [],
    );
  expect(statesOf(1001)).toEqual(['expired', 'graded', 'grading', 'in_progress', 'revoked', 'assigned']);
  expect(statesOf(1005)).toEqual(['graded', 'submitted', 'expired', 'in_progress']);
});

test('what a teacher gives out is handed in, marked and counted', () => {
  const school = sampleSchool();
  const pupil = newPupil(1);
  const content = school.papers.find(({ paper_id }) => paper_id === 'equations')?.content;
  if (!content) throw new Error('The paper is missing');

  const now = nowSeconds();
  const paper = { teacher: 1002, kind: 'exam', resource_ref: 'equations', title: '', class_id: 2 } as const;
  const [given] = assign(school, { ...paper, task: { content, deadline_ts: now + 60 } }, [pupil.user_id]);
  if (!given?.task) throw new Error('Nothing was given');
  expect([statusOf(given.task), pendingExams(school, pupil)]).toEqual(['assigned', 1]);
  // The very second of the deadline already counts as expired.
  expect(statusOf(given.task, now + 60)).toBe('expired');

  // Handed in a minute ago, so that marking is over by now. Case and outer spaces do not matter in
  // ' c ', questions 2 and 5 are left out and earn 0, and question 4 earns half of its 20 points.
  handIn(given.task, { 1: ' c ', 3: '5', 4: 'half of it' }, now - 60);
  expect([statusOf(given.task, now - 60), statusOf(given.task)]).toEqual(['grading', 'graded']);
  expect(marksOf(given.task).map(({ verdict, earned }) => [verdict, earned])).toEqual([
    ['correct', 20],
    ['incorrect', 0],
    ['incorrect', 0],
    ['partial', 10],
    ['incorrect', 0],
  ]);

  // Taking the paper back hides it from the student, but its five marks still count.
  given.revoked = true;
  expect([pendingExams(school, pupil), marksGiven(school, pupil).length]).toEqual([0, 5]);
});

test('who joins a class gets its work, as far as it can still be done, and once', () => {
  const school = sampleSchool();
  const [first] = school.classes;
  if (!first) throw new Error('There is no class');
  const pupil = newPupil(1);
  // The second round must add nothing, since the student already holds the work.
  for (let time = 0; time < 2; time += 1) joinClass(school, pupil, first);
  const given = school.assignments.filter(({ student_user_id }) => student_user_id === 1);
  // The other two class papers are past their deadlines, and each of these comes once although two
  // classmates hold it.
  expect(given.map(({ resource_ref }) => resource_ref)).toEqual(['revision', 'triangles']);
  // Newcomers start with a blank task, not with a classmate's answers.
  expect(given.map(({ task }) => task?.answers)).toEqual([{}, {}]);

  // Also where the class had no students yet.
  const empty = { ...first, id: 77 };
  const book = { teacher: 1002, kind: 'book', resource_ref: 'book', title: '', class_id: empty.id } as const;
  expect(assign(school, book, [])).toEqual([]);
  // The first newcomer takes the book from the waiting list; the second gets it by way of the
  // first one's assignment.
  for (const newcomer of [2, 3]) joinClass(school, newPupil(newcomer), empty);
  const holders = school.assignments.filter(({ class_id }) => class_id === empty.id);
  expect(holders.map(({ student_user_id }) => student_user_id)).toEqual([2, 3]);
});
