/*
 * Checks the report on a paper, first through requests that a sandbox answers in place of the
 * network, then through pure helpers with handmade input. The first test rests on the data that a
 * new sandbox starts with, so its figures must change along with that data.
 */
import { phoneFetch } from '../../../../server/phone';
import { createSandbox } from '../../../../server/sandbox';
import {
  bucketHeights,
  fetchExamOverview,
  fetchExamPerQuestion,
  fetchExamQuestionAnswers,
  fetchExamSubmissions,
  foldPendingList,
  groupRosterRows,
  normalizeExamOverview,
  reportAnnotations,
  scorebookOrder,
  statusLabelKey,
  type SubmissionRow,
} from './paperReport';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000002');

test('the report on a paper that a class has', async () => {
  const anchor = { assignmentAnchorId: 2 };
  expect(await fetchExamOverview('equations', anchor)).toMatchObject({
    class_id: 1,
    total: 2,
    submitted: 2,
    pending: 0,
    graded: 2,
  });
  // Without the anchor the report covers the whole paper: one more student, who is still pending,
  // and no class.
  expect(await fetchExamOverview('equations')).toMatchObject({ class_id: null, total: 3, pending: 1 });
  const rows = await fetchExamSubmissions('equations', anchor);
  // The late paper still comes first, as only the percentage decides the order.
  expect(scorebookOrder(rows).map(({ user_id, pct, late }) => [user_id, pct, late])).toEqual([
    ['1005', 80, true],
    ['1001', 50, false],
  ]);
  const [worst] = await fetchExamPerQuestion('equations', anchor);
  expect(worst).toMatchObject({ no: 5, wrong: 2, wrong_rate: 100 });
  const answers = await fetchExamQuestionAnswers('equations', '5', anchor);
  expect(answers.map(({ name, verdict }) => [name, verdict])).toEqual([
    ['林小雨', 'needs_review'],
    ['赵一鸣', 'ai_failed'],
  ]);
});

test('an overview with odd figures', () => {
  // ' 90+ ' is trimmed and its '3' read as a number, '100' is no known band and is dropped, and
  // the later of the two '0-59' entries wins.
  const buckets = [
    { label: ' 90+ ', count: '3' },
    { label: '100', count: 9 },
    { label: '0-59', count: 1 },
    { label: '0-59', count: 2 },
  ];
  const read = normalizeExamOverview({ class_id: '12', total: '7', pending: -2, avg: '71.25', buckets });
  expect(read).toMatchObject({ class_id: 12, assignment_id: null, total: 7, pending: 0, avg: 71.25 });
  expect(read.buckets.map(({ count }) => count)).toEqual([2, 0, 0, 0, 3]);
  // 2 of at most 3 is 66.7 percent, rounded to 67.
  expect(bucketHeights(read.buckets)).toEqual([67, 0, 0, 0, 100]);
  // With no tallest bar to divide by, the heights must be 0 and not NaN.
  expect(bucketHeights(normalizeExamOverview(null).buckets)).toEqual([0, 0, 0, 0, 0]);
});

test('who handed in, who is folded away, and who is not in the report', () => {
  // Grouping reads nothing but `status`, so the cast is enough.
  const rows = ['graded', 'expired', 'odd', 'grading'].map((status) => ({ status }) as SubmissionRow);
  expect(groupRosterRows(rows).notSubmitted.map(({ status }) => status)).toEqual(['expired', 'odd']);
  expect([' graded ', 'odd'].map(statusLabelKey)).toEqual([
    'teacher.report_status_graded',
    'teacher.report_status_other',
  ]);
  const ten = Array.from({ length: 10 }, (_, index) => index);
  expect(foldPendingList(ten, false)).toMatchObject({ hidden: 2, items: { length: 8 } });
  expect(foldPendingList(ten, true).hidden).toBe(0);
  // Without a class, a `manual` above 0 decides alone: the 3 classes are ignored.
  expect(reportAnnotations({ classIdNull: true, nclasses: 3, manual: 2 })).toEqual({
    singleManual: 2,
    multiClass: false,
    moreManual: 0,
  });
  expect(reportAnnotations({ classIdNull: false, nclasses: 3, manual: 2 })).toEqual({
    singleManual: null,
    multiClass: true,
    moreManual: 2,
  });
});
