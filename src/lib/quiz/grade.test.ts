/*
 * Runs `isCorrectAnswer` over a table: each row gives a question type, the right answer, a given
 * answer and the verdict expected.
 */
import { isCorrectAnswer } from './grade';

const options = { A: '12', B: '15 apples' };

test.each([
  ['choice', 'A', 'a', true],
  ['choice', 'the answer is named by its text', 'B', false],
  ['choice', '15 Apples', 'B', true],
  ['choice', 'B', 'A', false],
  ['concept', ' True ', 'true', true],
  ['concept', 'True', 'false', false],
  ['concept', 'yes', 'true', false],
  ['short_answer', 'Newton', ' newton', true],
  ['short_answer', 'Newton', 'Leibniz', false],
])('a %s question whose answer is %j, answered %j', (question_type, correct_answer, answer, expected) => {
  // Options go to choice rows alone, so the others are graded without any.
  const question = {
    question_type,
    correct_answer,
    options: question_type === 'choice' ? options : undefined,
  };
  expect(isCorrectAnswer(question, answer)).toBe(expected);
});
