import { t } from '@/i18n';
import { RequestError } from '@/lib/http';

import { phoneFetch } from '../../../../server/phone';
import { createSandbox } from '../../../../server/sandbox';
import type { DisplayLevel } from './chips';
import {
  boardErrorText,
  fetchKanbanFollowups,
  fetchKanbanKpWeak,
  fetchKanbanKpWeakDetails,
  fetchKanbanOverview,
  followupAvatarLevel,
  followupChips,
  kpBarPct,
  kpLevel,
} from './classBoard';
import {
  compareBarPct,
  compareStats,
  compareValue,
  digestChip,
  fetchKanbanCompare,
  mistakeChips,
  type CompareRow,
  type CompareSort,
} from './compare';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000002');
const path = '/api/teacher/class-kanban';
const answerOnce = (part: string, body: unknown) =>
  sandbox.fault({ path: `${path}/${part}`, body, times: 1 });

test('the board of a class follows from what its students did', async () => {
  expect(await fetchKanbanOverview(1, 7)).toMatchObject({
    roster: 2,
    pooledAvg: 65,
    submitRate: { submitted: 4, total: 8, pct: 50 },
    active: { n: 2, roster: 2 },
    followupCount: 2,
  });
  expect((await fetchKanbanOverview(1, 1)).active.n).toBe(1);

  const { top, top1ByUser } = await fetchKanbanKpWeak(1, 7);
  expect(top).toMatchObject([
    { label: '等式的性质', source: 'exam', err: 1, total: 2, students: 1 },
    { label: '方程的概念', err: 1 },
  ]);
  expect([...top1ByUser.keys()]).toEqual(['1001']);
  expect(await fetchKanbanKpWeakDetails(1, 7, '等式的性质')).toMatchObject({
    rows: [{ title: '一元一次方程单元测验', no: 2, type: 'concept', graded: 2, wrong: 1, wrongRate: 50 }],
  });
  expect((await fetchKanbanKpWeakDetails(1, 7, '等式的性质', 'triangles')).rows).toEqual([]);

  expect(await fetchKanbanFollowups(1)).toMatchObject([
    { displayName: '林小雨', reasons: [{ code: 'pending_exams', n: 2 }] },
    { displayName: '赵一鸣', reasons: [{ code: 'pending_exams' }, { code: 'inactive', n: 4 }] },
  ]);
  const namesBy = async (sort: CompareSort) =>
    (await fetchKanbanCompare(1, 7, sort)).rows.map(({ name }) => name);
  expect(await namesBy('avg')).toEqual(['赵一鸣', '林小雨']);
  expect(await namesBy('active')).toEqual(['林小雨', '赵一鸣']);
  await expect(fetchKanbanOverview(99, 7)).rejects.toMatchObject({ code: 'class_not_found' });
});

test('answers with gaps and surprises', async () => {
  answerOnce('overview', {
    roster: '12',
    pooled_avg: 'none',
    submit_rate: { submitted: 5, total: 4 },
    active: 5,
  });
  expect(await fetchKanbanOverview(1, 7)).toMatchObject({
    days: 7,
    pooledAvg: null,
    submitRate: { pct: 100 },
    active: { n: 0, roster: 12 },
  });
  const point = { label: ' Vectors ', err: 1 };
  answerOnce('kp-weak', {
    top: [{ label: ' ' }, null, point],
    per_student: [{ top1: point }, { user_id: 3, top1: {} }, { user_id: 4, top1: point }],
  });
  const { top, top1ByUser } = await fetchKanbanKpWeak(1, 7);
  expect([top.map(({ label }) => label), [...top1ByUser.keys()]]).toEqual([['Vectors'], ['4']]);
  answerOnce('followups', { rows: [] });
  expect(await fetchKanbanFollowups(1)).toEqual([]);
  answerOnce('compare', { sort: 'name', rows: [7, { user_id: 3, weak_top1: { ...point, hits: null } }] });
  expect(await fetchKanbanCompare(1, 7, 'weak')).toMatchObject({
    sort: 'avg',
    rows: [{ name: '3', avg: null, weakTop1: { label: 'Vectors', hits: 1 }, summary: null }],
  });
});

test.each([
  [3, 0, 0, 'muted'],
  [5, 4, 100, 'err'],
  [1, 3, 33, 'warn'],
  [29, 100, 29, 'muted'],
])('%d of %d wrong answers fill %d%%', (err, total, pct, level) => {
  expect([kpBarPct({ err, total }), kpLevel(pct)]).toEqual([pct, level]);
});

test.each<[[code: string, n: number][], worstErr: number, chips: [key: string, level: DisplayLevel][]]>([
  [[['inactive', 5]], 3, [['kb_fu_kp', 'warnc']]],
  [[['inactive', 5]], 0, [['kb_fu_inactive', 'warnc']]],
  [
    [
      ['pending_exams', 2],
      ['inactive', 5],
    ],
    3,
    [
      ['kb_fu_pending', 'urg'],
      ['kb_fu_inactive', 'urg'],
    ],
  ],
  [[['new', 1]], 3, [['kb_fu_other', 'warnc']]],
])('why to follow up: %j, with %d wrong answers on the worst point', (codes, err, chips) => {
  const row = { reasons: codes.map(([code, n]) => ({ code, n })) };
  const shown = followupChips(row, { label: 'Vectors', source: 'exam', err, total: 10 });
  expect(shown.map(({ key, level }) => [key, level])).toEqual(
    chips.map(([key, level]) => [`teacher.${key}`, level]),
  );
  expect(followupAvatarLevel(row)).toBe(chips[0]?.[1] === 'urg' ? 'err' : 'warn');
});

const student: CompareRow = {
  userId: '3',
  name: 'Lin',
  avg: null,
  pendingCount: 0,
  submitRate: null,
  activeDays: 3,
  weakTop1: null,
  notebookUnresolved: 0,
  notebookRepeated: 0,
  summary: null,
};

test('students are compared by their values, as far as they have any', () => {
  const weakTop1 = { label: 'Vectors', source: 'exam', err: 2, total: 4, hits: 2 };
  const barOf = (row: Partial<CompareRow>, sort: CompareSort, scale = { days: 7, mostWrong: 5 }) =>
    compareBarPct({ ...student, ...row }, sort, scale);
  expect([barOf({}, 'avg'), barOf({ avg: 104.6 }, 'avg'), barOf({}, 'active')]).toEqual([0, 100, 43]);
  expect([barOf({ weakTop1 }, 'weak'), barOf({}, 'weak', { days: 7, mostWrong: 0 })]).toEqual([40, 0]);

  const rowsOf = (...averages: (number | null)[]) => averages.map((avg) => ({ ...student, avg }));
  expect(compareStats(rowsOf(100, null, 70, 90, 80), 'avg')).toEqual({ median: 85, min: 70, max: 100 });
  expect(compareStats(rowsOf(72.25), 'avg')).toEqual({ median: 72.3, min: 72.3, max: 72.3 });
  expect(compareStats(rowsOf(null, null), 'avg')).toBeNull();
  expect(compareValue({ ...student, avg: 0 }, 'avg')).toBe(0);
  expect(mistakeChips({ ...student, weakTop1, notebookRepeated: 2 }).map(({ key }) => key)).toEqual([
    'teacher.kb_fu_kp',
    'teacher.kb_wb_repeated',
  ]);
});

test.each([
  [null, 'none'],
  [{ status: 'none', ageS: 5 }, 'none'],
  [{ status: 'ai_failed', ageS: 5 }, 'failed'],
  [{ status: 'empty', ageS: 1e6 }, 'empty'],
  [{ status: 'ok', ageS: 86_400 }, 'ready'],
  [{ status: 'else', ageS: 86_401 }, 'stale'],
  [{ status: 'ok', ageS: null }, 'stale'],
])('a digest of %j', (summary, word) => {
  const shown = digestChip({ summary: summary && { generatedAt: null, ...summary } });
  expect(shown.key).toBe(`teacher.kb_smry_${word}`);
});

test('why the board could not be had', () => {
  const textOf = (code: string) => boardErrorText(t, new RequestError('', { status: 400, code }));
  expect([' bad_sort ', 'teacher_disabled', 'new_code', ''].map(textOf)).toEqual([
    'Unsupported sort — refresh and retry',
    'Teacher workspace is closed',
    'Operation failed — please retry',
    'Failed to load',
  ]);
});
