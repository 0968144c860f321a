/*
 * These tests run the digest functions against the sandbox server, through a `fetch` that is bound
 * to one phone number, and then on hand-made answers. The first follows one student from an old
 * digest through an order for a new one to the finished text. The others feed raw objects to
 * `normalizeSummaryView` and check what the badge and the polling make of its result.
 */
import { phoneFetch } from '../../../../server/phone';
import { createSandbox } from '../../../../server/sandbox';
import {
  fetchStudentSummary,
  nextPollMs,
  normalizeSummaryView,
  regenerateStudentSummary,
  summaryBadge,
  type SummaryView,
} from './digest';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000002');

afterEach(() => jest.useRealTimers());

test('an old digest is there until the new one is written', async () => {
  // Only the clock matters here: `setSystemTime` moves `Date` without firing timers. The three
  // functions left real let awaited requests finish while time stands still.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  const old = await fetchStudentSummary('1005', 7);
  expect(old).toMatchObject({
    status: 'ok',
    fresh: false,
    regenerating: false,
    digest: { subjects: ['Maths'] },
  });
  // Spreading `old` demands every field back unchanged, except that `regenerating` is now true.
  expect(await regenerateStudentSummary('1005', 7)).toMatchObject({ ...old, regenerating: true });
  jest.setSystemTime(Date.now() + 5000);
  expect(await fetchStudentSummary('1005', 7)).toMatchObject({
    status: 'ok',
    fresh: true,
    regenerating: false,
  });
  // Nothing was learned in the last three days.
  await regenerateStudentSummary('1005', 3);
  jest.setSystemTime(Date.now() + 5000);
  expect(await fetchStudentSummary('1005', 3)).toMatchObject({
    status: 'empty',
    digest: null,
    windowDays: 3,
  });
});

// Status is trimmed but case counts, so "OK" falls back to "none" and takes its digest with it.
// Only a real `true` makes a digest fresh.
test.each<[object, Partial<SummaryView>]>([
  [{}, { status: 'none', windowDays: 7, digest: null, generatedAt: null }],
  [
    { status: 'OK', digest: {}, fresh: 'true' },
    { status: 'none', digest: null, fresh: false },
  ],
  [
    { status: 'empty', digest: { pace: 'slow' } },
    { status: 'empty', digest: null },
  ],
  [
    { status: 'ok', digest: 'slow' },
    { status: 'ok', digest: null },
  ],
  [
    { status: ' ok ', digest: { mastered: [' Sets ', ' ', 7], stuck: 'Sums', pace: ' slow ' } },
    { status: 'ok', digest: { mastered: ['Sets', '7'], stuck: [], pace: 'slow', subjects: [] } },
  ],
])('a digest from %j', (answer, expected) => {
  expect(normalizeSummaryView(answer)).toMatchObject(expected);
});

test.each([
  ['ok', true, 'ready', 'done'],
  ['ok', false, 'stale', 'warn'],
  ['empty', true, 'empty', 'done'],
  ['empty', false, 'empty', 'warn'],
  ['ai_failed', true, 'failed', 'err'],
  ['none', true, 'none', 'muted'],
])('the badge for "%s", new: %s', (status, fresh, word, level) => {
  const badge = summaryBadge(normalizeSummaryView({ status, fresh }));
  expect(badge).toEqual({ key: `teacher.kb_smry_${word}`, level });
});

test('a digest that is never done is asked for 24 times', () => {
  const writing = normalizeSummaryView({ regenerating: true });
  expect([0, 23, 24].map((polls) => nextPollMs(writing, polls))).toEqual([2500, 2500, null]);
  expect(nextPollMs(normalizeSummaryView({}), 0)).toBeNull();
});
