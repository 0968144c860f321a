/*
 * Checks the overview of all students and the report of one, both against a sandbox that stands in
 * for the server and with handmade input for the normalizing functions. Some tests read the
 * sandbox's own data; others have it give a prepared body for one request, to cover shapes and
 * gaps that its data doesn't show.
 */
import { phoneFetch } from '../../../../server/phone';
import { createSandbox } from '../../../../server/sandbox';
import { computeRailFlags, fetchReportOverview, type OverviewPlan, type OverviewRow } from './overview';
import { fetchStudentReport, normalizeAssignments, toActivity } from './studentReport';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000002');

const day = 86_400;
/**
 * In seconds, as the rows have it; computeRailFlags is given a thousand times this.
 */
const now = 1_800_000_000;

test('the overview counts within its days, wherever the answer has its rows', async () => {
  expect(await fetchReportOverview(1)).toMatchObject([
    { user_id: '1001', active_days: 1, minutes: 25, silent_days: 0 },
    { user_id: '1005', active_days: 0, minutes: 0, silent_days: 4 },
    { user_id: '1006', active_days: 1 },
  ]);
  // Uses the second choice of each field name. The id 3 has to come out as text, and 1 of 8 points
  // as 13 percent.
  const students = [{ id: 3, name: 'Lin', plans: [{ id: 'p', name: 'Algebra', mastered: 1, kp_count: 8 }] }];
  // Once a bare list, once an object whose `rows` is no list and must be passed over.
  for (const body of [students, { rows: {}, students }]) {
    sandbox.fault({ path: '/api/teacher/reports/overview', body, times: 1 });
    const plans = [{ path_id: 'p', title: 'Algebra', done: 1, total: 8, pct: 13, assigned_from: null }];
    expect(await fetchReportOverview(7)).toMatchObject([{ user_id: '3', silent_days: null, plans }]);
  }
});

/**
 * Just stalled: open, from a teacher, and exactly 7 days old. The cases below change one field
 * each, and that alone must clear the flag.
 */
const given: OverviewPlan = {
  path_id: 'p',
  title: '',
  done: 9,
  total: 10,
  pct: 90,
  updated_at: now - 7 * day,
  assigned_from: 'class',
};

test.each<[Partial<OverviewRow>, object[]]>([
  [{ silent_days: 2, accuracy_delta_pp: -9.9 }, []],
  [{ silent_days: 3 }, [{ key: 'silent', level: 'warn', value: 3 }]],
  [{ silent_days: 7 }, [{ key: 'silent', level: 'err', value: 7 }]],
  [{ accuracy_delta_pp: -12.5 }, [{ key: 'drop', level: 'warn', value: 13 }]],
  [{ plans: [given] }, [{ key: 'stalled', level: 'err' }]],
  [{ plans: [{ ...given, done: 10 }] }, []],
  [{ plans: [{ ...given, updated_at: 0 }] }, []],
  [{ plans: [{ ...given, assigned_from: null }] }, []],
])('what to look at for %j', (row, flags) => {
  // Raises no flag by itself, so each case shows only what its own fields do.
  const quiet = { silent_days: null, accuracy_delta_pp: null, plans: [] };
  expect(computeRailFlags({ ...quiet, ...row } as OverviewRow, now * 1000)).toEqual(flags);
});

test('a report of one student', async () => {
  const { activity } = await fetchStudentReport('1001', 3);
  expect(activity).toMatchObject({ activeDays: 2, minutes: 65 });
  expect(activity?.days.map(({ value }) => value)).toEqual([0, 10, 7]);
  // Without attempts the accuracy is unknown, which is not the same as 0 percent.
  expect((await fetchStudentReport('1006', 30)).wrongbook).toMatchObject({ attempts: 0, accuracyPct: null });
  // Four of the five answers in the paper that came back have been judged.
  const { wrongbook } = await fetchStudentReport('1001', 30);
  expect(wrongbook).toMatchObject({ attempts: 4, accuracyPct: 50, weak: [{ err: 1, total: 1 }, { err: 1 }] });

  // A plan from the teacher, untouched for more than a week.
  const { plans, assignments } = await fetchStudentReport('1005', 7);
  // toMatchObject compares the length of arrays as well, so this also proves that just one plan
  // came from the teacher.
  expect(plans?.filter(({ fromTeacher }) => fromTeacher)).toMatchObject([{ done: 3, total: 10 }]);
  expect(assignments?.items).toMatchObject([{ done: 3, pct: 30, status: 'stalled' }]);

  const weak = [{ label: 'Vectors', err: 3, total: 4 }];
  // Plans and wrongbook each sit in a block of their own name here and have to be unwrapped. The
  // plan has no title, so the dash steps in.
  const body = { plans: { plans: [{ id: 'p', kps: [] }] }, wrongbook: { wrongbook: { weak } } };
  sandbox.fault({ path: '/api/teacher/reports/students/1001', body, times: 1 });
  const sparse = await fetchStudentReport('1001', 3);
  expect(sparse).toMatchObject({ activity: null, plans: [{ path_id: 'p', title: '—', fromTeacher: false }] });
  // No plan is not the same as none that the server could tell of.
  for (const [plans, read] of [
    [[], []],
    [undefined, null],
  ]) {
    sandbox.fault({ path: '/api/teacher/reports/students/1001', body: { plans }, times: 1 });
    expect(await fetchStudentReport('1001', 3)).toMatchObject({ plans: read, assignments: null });
  }
  // 3 wrong out of 4.
  expect(sparse.wrongbook?.weak).toMatchObject([{ label: 'Vectors', rate: 0.75 }]);
});

// In the first case the entry with neither date nor turns is dropped, which leaves 2 days and 4 +
// 2 turns. In the second, the listed day outweighs an `active_days` of 0. Minutes alone make no
// activity, but next to turns they are kept, 12.5 rounded to 13.
test.each([
  [
    [{ date: '2026-03-07T12:00:00', turns: 4 }, { turns: 0 }, { day: 'Mon', count: '2' }],
    { activeDays: 2, turns: 6 },
  ],
  [
    { active_days: 0, days: [{ ts: now, turns: 1 }] },
    { activeDays: 1, turns: 1 },
  ],
  [{ total_minutes: 12.5 }, null],
  [
    { turns: 3, minutes: 12.5 },
    { activeDays: null, turns: 3, minutes: 13, days: [] },
  ],
])('activity from %j', (block, expected) => {
  const activity = toActivity(block);
  if (expected) expect(activity).toMatchObject(expected);
  else expect(activity).toBeNull();
});

test('how a student gets on with what was given', () => {
  expect(normalizeAssignments(null)).toBeNull();
  // A bare list brings no total, so its 2 items are counted. The unknown status 'new' is read as
  // 'in_progress'.
  expect(normalizeAssignments([{ status: 'stalled' }, { done: 3, status: 'new' }])).toMatchObject({
    totalActive: 2,
    items: [
      { title: '—', done: null, status: 'stalled' },
      { done: 3, status: 'in_progress' },
    ],
  });
});
