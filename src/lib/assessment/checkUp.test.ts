/*
 * Drives the check-up functions against a sandboxed server, with global.fetch replaced so that the
 * client's requests end in the sandbox. The record that one step gives is passed into the next,
 * and the server's side is read or changed through sandbox.world and sandbox.fault. Besides the
 * straight way through, the tests cover lost answers, a changed exam and the way back.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import {
  answerQuestion,
  begin,
  endInterview,
  examProgress,
  interviewAnswerBody,
  makeExam,
  makePlan,
  readyToSubmit,
  resume,
  stepBefore,
  submit,
  type CheckUp,
} from './checkUp';
import { fetchReport, getSession } from './client';
import { afterFailure } from './conflicts';

const form = { subject: 'Maths', grade: '8', goal: '', self_level: '', note: '' };
const path = '/api/ai-assessment/sessions';

let sandbox = createSandbox();
// A new sandbox for each test starts the stored check-ups afresh, which is why tests can look
// theirs up under the fixed key 1001.
beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000001');
});

/**
 * Resumes without an earlier record, so what only the device knows, such as the chosen answers,
 * falls back to newCheckUp.
 */
const stored = async ({ id }: CheckUp) => resume(await getSession(id));

async function examFor() {
  const checkUp = await makeExam(await endInterview(await begin(form)));
  return { ...checkUp, answers: { e1: 'B', e2: 'true', e3: ' ' } };
}

test('a check-up goes from its interview to a learning path, and can be taken up at every step', async () => {
  let checkUp = await begin(form);
  expect(await stored(checkUp)).toEqual(checkUp);
  // Ends because applyAnswer sets the question to null once the profile is there. The blanks
  // around "more" show that typed words are trimmed.
  while (checkUp.question) {
    checkUp = await answerQuestion(checkUp, checkUp.question, checkUp.question.options[0] ?? '', ' more ');
  }
  expect(checkUp).toMatchObject({
    step: 'profile',
    turns: [{}, { answer: 'Equations；more' }, { answer: 'more' }],
  });
  // Set before the exam is made, so that the count of left-out questions can be followed up to the
  // stored report.
  Object.assign(sandbox.world.checkUps.get(1001)?.[0] ?? {}, { dropped: 2 });
  checkUp = await makeExam(checkUp);
  expect(examProgress({ ...checkUp, answers: { e1: 'B', e2: ' ' } })).toEqual({ answered: 1, total: 5 });
  checkUp = await submit(readyToSubmit({ ...checkUp, answers: { e1: 'B', e2: 'true' } }));
  expect(checkUp).toMatchObject({ step: 'report', result: { score: 2, total: 5, rating: 'entry' } });
  // The fault holds for one request: an empty narrative must reject, and the next call reads the
  // real report.
  sandbox.fault({ path: `${path}/${checkUp.id}/report`, body: { report: { narrative: '' } }, times: 1 });
  await expect(fetchReport(checkUp.id)).rejects.toThrow();
  expect(await fetchReport(checkUp.id)).toContain('slope');
  expect(await stored(checkUp)).toMatchObject({ step: 'report', dropped: 2 });

  checkUp = await makePlan(checkUp);
  expect((await stored(checkUp)).step).toBe('plan');
  // With its path gone, a planned check-up has no plan any more and goes back to the report, from
  // where another can be made.
  sandbox.world.paths.clear();
  expect(await stored(checkUp)).toMatchObject({ step: 'report', plan: null });
  const second = await makePlan(checkUp);
  expect(second.plan?.path_id).not.toBe(checkUp.plan?.path_id);
});

test('where an answer was lost on its way, the wizard follows the server in place of asking again', async () => {
  const checkUp = await endInterview(await begin(form));
  const exam = await makeExam(checkUp);
  expect(exam.step).toBe('exam');
  // The request arrived before: asked again, the server refuses it.
  expect(await makeExam(checkUp)).toMatchObject({ step: 'exam', exam: { questions: { length: 5 } } });

  const sent = readyToSubmit({ ...exam, answers: { e1: 'B' } });
  await submit(sent);
  // Two drops are needed: one takes the submission, the other the look at the server that take
  // tries after it. Only then does the error come through.
  sandbox.fault({ path: `${path}/${checkUp.id}*`, drop: true, times: 2 });
  const error: unknown = await submit(sent).catch((reason: unknown) => reason);
  const unsettled = afterFailure(sent, error);
  expect(unsettled).toMatchObject({ isUnsettled: true, sent: sent.sent });
  // Being unsettled, it asks the server first and finds the grade of the first submission, so
  // nothing is handed in twice.
  expect(await submit(unsettled)).toMatchObject({ step: 'report', isUnsettled: false, result: { score: 1 } });
});

test('the same answers go out under the same id, others under a new one', async () => {
  const first = readyToSubmit(await examFor());
  expect(readyToSubmit(first).sent).toEqual(first.sent);
  const changed = readyToSubmit({ ...first, answers: { e1: 'A' } });
  expect(changed.sent?.request_id).not.toBe(first.sent?.request_id);
  // Every question of the exam goes out, those without an answer as an empty string.
  expect(changed.sent?.answers[1]).toEqual({ id: 'e2', answer: '' });
});

test('a new version of the exam keeps the answers to the questions that stayed', async () => {
  const checkUp = readyToSubmit(await examFor());
  const [saved] = sandbox.world.checkUps.get(1001) ?? [];
  if (saved) saved.version = 2;
  const next = await submit(checkUp);
  expect(next).toMatchObject({ step: 'exam', exam: { version: 2 }, answers: { e1: 'B' }, result: null });
  // The record still carries what was sent for version 1, so readyToSubmit has to build it anew
  // for version 2.
  expect((await submit(readyToSubmit(next))).result?.score).toBe(2);
});

test('the way back goes step by step, and out where nothing lies before', async () => {
  const checkUp = await examFor();
  expect(stepBefore(checkUp)).toBe('profile');
  expect(stepBefore({ ...checkUp, step: 'profile' })).toBeNull();
  expect(stepBefore({ ...checkUp, step: 'report' })).toBe('exam');
  // A graded check-up resumed from the server alone has no exam, hence nothing to go back to.
  expect(stepBefore({ ...checkUp, step: 'report', exam: null })).toBeNull();
});

test('a choice goes out with what was added to it, words of one’s own alone', () => {
  const question = { id: 'q', question: '', options: [] };
  expect(interviewAnswerBody({ ...question, kind: 'choice' }, 'Often', ' at home ')).toEqual({
    question_id: 'q',
    answer: 'Often',
    free_text: 'at home',
  });
  expect(interviewAnswerBody({ ...question, kind: 'text' }, '', ' so so ')).toMatchObject({
    answer: 'so so',
  });
});
