import { t } from '@/i18n';

import { phoneFetch } from '../../../../server/phone';
import { createSandbox, type Sandbox } from '../../../../server/sandbox';
import { failureLines, giveOut, type Gift } from './giveOut';

const path = '/api/teacher/assignments';
const classOf = (...classIds: number[]) => ({ classIds, studentIds: [] });
const studentsOf = (...studentIds: string[]) => ({ classIds: [], studentIds });

let sandbox: Sandbox;
beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000002');
});

const book: Gift['item'] = { kind: 'book', ref: 'book-equations', title: 'Equations' };
const holders = () =>
  sandbox.world.school.assignments
    .filter(({ resource_ref }) => resource_ref === book.ref)
    .map(({ student_user_id }) => student_user_id)
    .sort();

/** The server does what it is asked, but its next answer never comes. */
function loseNextAnswer() {
  const ask = global.fetch;
  global.fetch = async (input, init) => {
    const answer = await ask(input, init);
    if (init?.method !== 'POST') return answer;
    global.fetch = ask;
    throw new TypeError('Network request failed');
  };
}

test('a retry goes to the students who were left out, and to nobody else', async () => {
  const deadline = Math.floor(Date.now() / 1000) + 3600;
  const paper = { kind: 'exam', ref: 'triangles', title: '' } as const;
  const { succeeded, failures } = await giveOut([
    { item: book, to: studentsOf('1001', '1004') },
    { item: { ...book, ref: 'gone' }, to: classOf(1) },
    { item: paper, to: classOf(2), deadline },
  ]);
  expect(succeeded).toBe(2);
  expect(failures).toMatchObject([
    { students: [{ user_id: '1004' }], gift: { to: studentsOf('1004') } },
    { students: [], gift: { to: classOf(1) }, error: { code: 'not_your_resource' } },
  ]);
  expect(failures.flatMap((failure) => failureLines(t, failure, []))[1]).toBe(
    t('teacher.err_not_your_resource'),
  );
  expect(sandbox.world.school.assignments.at(-1)?.task?.deadline_ts).toBe(deadline);
});

test('what arrived without an answer is not given twice', async () => {
  loseNextAnswer();
  expect(await giveOut([{ item: book, to: classOf(1) }])).toEqual({ succeeded: 2, failures: [] });

  // This time nobody can say what arrived, until the line is back.
  const gift = { item: { ...book, ref: 'book-triangles' }, to: classOf(1, 2) };
  loseNextAnswer();
  sandbox.fault({ path, method: 'GET', status: 502 });
  const lost = await giveOut([gift]);
  expect(lost).toMatchObject({ succeeded: 0, failures: [{ gift }] });
  const left = lost.failures.map((failure) => failure.gift);
  expect((await giveOut(left)).failures.map((failure) => failure.gift)).toEqual(left);
  sandbox.clearFaults();
  const before = sandbox.world.school.assignments.length;
  expect(await giveOut(left)).toEqual({ succeeded: 3, failures: [] });
  expect(sandbox.world.school.assignments).toHaveLength(before);
  expect(holders()).toEqual([1001, 1005]);
});

test('who is still without it gets it: whole classes as classes, others by name', async () => {
  loseNextAnswer();
  sandbox.fault({ path, method: 'GET', drop: true, times: 1 });
  const { failures } = await giveOut([{ item: book, to: classOf(1, 2) }]);
  const { school } = sandbox.world;
  school.assignments = school.assignments.filter(
    ({ resource_ref, student_user_id }) => resource_ref !== book.ref || student_user_id === 1001,
  );
  expect(await giveOut(failures.map(({ gift }) => gift))).toEqual({ succeeded: 3, failures: [] });
  expect(holders()).toEqual([1001, 1005, 1006]);
  expect(school.assignments.slice(-2).map(({ class_id }) => class_id)).toEqual([2, null]);
});

test('after a refusal without ids, the reasons are told, and only those get it who lack it', async () => {
  const body = { succeeded: 0, failed: [{ reason: 'Busy' }, { name: 'Lin', reason: 'Away' }] };
  sandbox.fault({ path, method: 'POST', body, times: 1 });
  const { failures } = await giveOut([{ item: book, to: studentsOf('1001', '1005') }]);
  expect(failures.flatMap((failure) => failureLines(t, failure, []))).toEqual(['Busy', 'Lin — Away']);
  await giveOut(failures.map(({ gift }) => gift));
  expect(holders()).toEqual([1001, 1005]);
});
