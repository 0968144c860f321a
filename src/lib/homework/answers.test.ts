import {
  beingSent,
  laidOver,
  replacedIn,
  toChanges,
  withAnswer,
  withNews,
  withSaved,
  type Answers,
} from './answers';
import type { ExamAnswerMap, StudentExamQuestion } from './tasks';

const choice: StudentExamQuestion = {
  qid: '1',
  no: 1,
  type: 'choice',
  stem: '',
  options: [{ label: 'A', text: 'SSS' }],
  score: 50,
  objective: true,
};
const questions = [choice, { ...choice, qid: '2', type: 'written', options: [], objective: false }];

test.each([
  ['what another device answered stays', {}, { 1: 'B', 2: 'x = 3' }, { 1: 'B', 2: 'x = 3' }],
  ['what was chosen here replaces what another device chose', { 1: 'A' }, { 1: 'B' }, { 1: 'A' }],
  ['what was taken back here is gone', { 1: '' }, { 1: 'C', 2: 'x' }, { 1: '', 2: 'x' }],
  ['a text that nobody else touched is replaced', { 2: 'x = 3' }, { 2: 'x' }, { 2: 'x = 3' }],
  ['two texts both stay', { 2: 'x = 3' }, { 2: 'Let x be' }, { 2: 'Let x be\n\nx = 3' }],
  ['of two texts, the one that holds the other', { 2: 'x = 3' }, { 2: 'So x = 3' }, { 2: 'So x = 3' }],
  ['a text that went on stands once', { 2: 'x = 3' }, { 2: 'x\n\nLet x be' }, { 2: 'Let x be\n\nx = 3' }],
  ['a new text is not taken back', { 2: '' }, { 2: 'x = 3' }, { 2: 'x = 3' }],
])('laid over what the server has by now: %s', (_, here, there, expected) => {
  const opened: Answers = { saved: { 1: 'C', 2: 'x' }, changes: {} };
  const edited = Object.entries(here).reduce((now, [qid, answer]) => withAnswer(now, qid, answer), opened);
  expect(laidOver(withNews(edited, there, questions))).toEqual(expected);
});

test('a save whose answer was lost is known again, whatever was written since', () => {
  const sent = beingSent(withAnswer({ saved: {}, changes: {} }, '2', 'x = 3 or so'));
  const later = withAnswer(sent, '2', 'x = 3');
  expect(laidOver(withNews(later, { 2: 'x = 3 or so' }, questions))).toEqual({ 2: 'x = 3' });
  expect(withSaved(later, { 2: 'x = 3' }).changes).toEqual({});
});

test.each([
  ['gives way to one that it never saw', 'D', 'D'],
  ['replaces the one that it replaced there', 'C', 'A'],
  ['fills a blank', '', 'A'],
])('a choice that was left here %s', (_, there, expected) => {
  const left: Answers = { saved: {}, changes: toChanges({ 1: { answer: 'A', known: ['C'] } }) };
  // The first save may fail.
  const read = beingSent(withNews(left, { 1: 'C' }, questions));
  for (const answers of [left, read]) {
    expect(laidOver(withNews(answers, { 1: there }, questions))[1]).toBe(expected);
  }
});

test('only an answer that stood there is missed', () => {
  const numbers = (before: ExamAnswerMap, now: ExamAnswerMap) =>
    replacedIn(questions, before, now).map(({ qid }) => qid);
  expect(numbers({ 1: 'D', 2: '70' }, { 2: '70, since' })).toEqual(['1', '2']);
  expect(numbers({ 2: '70 ', 3: 'Of no question' }, { 1: 'A', 2: '70' })).toEqual([]);
});
