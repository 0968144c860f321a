/*
 * Checks practice in two layers: the pure steps that move through a list of questions, and the
 * requests that load, check and rate them on a sandboxed server. The test of ratings is one story
 * in which each step needs the state left by the one before.
 */
import { phoneForEachTest } from '../../../server/phone';
import { beginPractice, countReview, idsNamed, reviewOf, skipQuestion } from './practice';
import {
  checkPracticeAnswer,
  getPracticeAnalytics,
  getPracticeQuestion,
  getPracticeQueue,
  getPracticeSummary,
  savePracticeReview,
} from './practiceClient';

phoneForEachTest('13800000001');

const given = { answer: '', self_report: false };

test('what is practised again comes once more, and what is skipped does not count', () => {
  const again = countReview(beginPractice([5, 6]), { rating: 'again', due_at: 9 });
  // Question 5 at position 0 was rated `again`, so its id is appended and the position moves on to
  // 1.
  expect(again).toEqual({ ids: [5, 6, 5], position: 1, reviewed: 1, lastDueAt: 9 });
  // Skipping 6 moves the position from 1 to 2 and leaves `reviewed` at 1. Rating the repeated 5
  // gives position 3, the length of the list, which is the end.
  expect(countReview(skipQuestion(again), { rating: 'good', due_at: 10 })).toEqual({
    ids: [5, 6, 5],
    position: 3,
    reviewed: 2,
    lastDueAt: 10,
  });
});

test.each([
  ['12,abc,7', [12, 7]],
  ['5,,6', [5, 6]],
  [
    ['5', '6'],
    [5, 6],
  ],
  ['abc', []],
  ['', undefined],
])('the address names %j', (ids, named) => expect(idsNamed(ids)).toEqual(named));

test('a rating that is sent twice is saved once, and moves the question to a later day', async () => {
  const before = await getPracticeSummary();
  const [first] = await getPracticeQueue();
  const question = await getPracticeQuestion(first?.entry.id ?? 0);
  const { entry } = question;
  const review = reviewOf('good', null, question, given);
  const saved = await savePracticeReview(entry.id, review);
  // With the same rating `reviewOf` returns the earlier review itself, so the same `request_id`
  // goes out and the server repeats its first answer.
  expect(await savePracticeReview(entry.id, reviewOf('good', review, question, given))).toEqual(saved);
  // 86,400 seconds are one day; `due_at` is in seconds, `Date.now()` in milliseconds.
  expect(saved.due_at).toBeGreaterThan(Date.now() / 1000 + 86_400);
  expect(await getPracticeSummary()).toMatchObject({ due: before.due - 1, reviewed_today: 1 });
  expect(await getPracticeAnalytics()).toEqual({ reviews: 1 });

  // The first rating had arrived after all, so another one speaks of a state that is over.
  const other = reviewOf('again', review, question, given);
  // A different rating gets a new id but still carries the version of the question as first read,
  // which the saved review has made outdated.
  expect(other.request_id).not.toBe(review.request_id);
  await expect(savePracticeReview(entry.id, other)).rejects.toMatchObject({ status: 409 });
});

test('the server judges choices, and leaves other answers to the person', async () => {
  const queue = await getPracticeQueue();
  const idOf = (type: string) => queue.find(({ entry }) => entry.question_type === type)?.entry.id ?? 0;
  expect(await checkPracticeAnswer(idOf('multi_choice'), 'A,C')).toEqual({ correct: true });
  expect(await checkPracticeAnswer(idOf('multi_choice'), 'A')).toEqual({ correct: false });
  // Null is not a wrong answer: nothing was judged.
  expect(await checkPracticeAnswer(idOf('written'), 'one in six')).toEqual({ correct: null });
});
