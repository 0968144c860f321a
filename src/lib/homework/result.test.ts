import { pauseOf } from './queries';
import {
  fmtDuration,
  identityOf,
  notebookEntry,
  questionOf,
  standingOf,
  type StudentExamResult,
} from './result';
import type { StudentExamTask } from './tasks';

const row = {
  id: '',
  no: 0,
  type: 'choice',
  stem: 'One?',
  userAnswer: '',
  correctAnswer: 'A',
  explanation: '',
  verdict: 'ai_failed',
  earned: 0,
  scoreMax: 2.5,
  comment: '',
};
const result: StudentExamResult = {
  status: 'grading',
  retryAfter: 1.5,
  score: null,
  maxScore: null,
  submittedTs: null,
  perQuestion: [],
  classAvg: null,
  rank: null,
  rankTotal: null,
  durationSeconds: null,
};

test('the marks are asked for at the pace of the server, but not for ever', () => {
  expect(pauseOf({ result, asked: 1 })).toBe(1500);
  expect(pauseOf({ result, asked: 90 })).toBe(false);
  expect(pauseOf({ result, asked: 91 })).toBe(1500);
  expect(pauseOf({ result: { ...result, retryAfter: 0 }, asked: 1 })).toBe(false);
  expect(pauseOf({ result: { ...result, status: 'graded' }, asked: 1 })).toBe(false);
});

test('questions are known again by their id or number, and told apart where they have neither', () => {
  const question = { qid: 'x7', no: 2, type: '', stem: '', options: [], score: 0, objective: true };
  const task = { id: 9, title: 'Unit 1', paperId: '', questions: [question] } as unknown as StudentExamTask;
  expect(questionOf(task, { ...row, id: 'x7' })).toBe(question);
  expect(questionOf(task, { ...row, id: '2', no: 2 })).toBe(question);
  expect(questionOf(task, row)).toBeUndefined();
  const names = [{ ...row, id: 'x7', no: 2 }, { ...row, no: 2 }, row, row].map(identityOf);
  expect(names).toEqual(['x7', 'q2', 'row3', 'row4']);
  expect(notebookEntry(task, row, 0)).toMatchObject({ origin_ref: 'exam:sid9', result: 'ungraded' });
});

test('how a paper went is told in whole percents', () => {
  const perQuestion = ['correct', 'partial', 'incorrect'].map((verdict) => ({ ...row, verdict }));
  expect(standingOf({ ...result, perQuestion, rank: 1, rankTotal: 30 })).toEqual({
    accuracy: { pct: 33, correct: 1, total: 3 },
    beaten: 97,
  });
  expect(standingOf({ ...result, rank: 1, rankTotal: 0 })).toEqual({ accuracy: null, beaten: null });
  expect([3725, 59.5, -1].map(fmtDuration)).toEqual(['1:02:05', '01:00', '00:00']);
});
