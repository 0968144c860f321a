import { toStreamEvent } from './events';
import {
  collectMasteryGrades,
  collectMasteryQuestions,
  collectMasterySkips,
  markMasteryProgress,
  onMasteryProgress,
  openMasteryQuestion,
} from './mastery';

const result = (metadata: object) => toStreamEvent({ type: 'tool_result', metadata });
const posed = (question_id: string, more = {}) => result({ mastery_question: { question_id, ...more } });

test('questions come by either way, with what is missing filled in', () => {
  const options = [{ label: 'A', body: 'x' }, { body: 'y' }];
  const asked = { kind: 'mastery_question', mastery_question: { question_id: ' b ', attempt: '3' } };
  const questions = collectMasteryQuestions([
    posed('a', { attempt: 2.7, options, objective: { name: ' Sums ' } }),
    result({ tool_metadata: { ask_user: asked } }),
    result({ tool_metadata: {}, mastery_question: { question_id: 'hidden' } }),
    result({ ask_user: { ...asked, kind: 'other' } }),
    posed(' '),
  ]);
  expect([...questions.values()]).toMatchObject([
    { questionId: 'a', attempt: 2, options: [options[0]], objectiveName: 'Sums', questionType: 'short' },
    { questionId: 'b', attempt: 3, allowFreeText: true },
  ]);
});

test('the last question stays open until it is graded, skipped or answered', () => {
  const grade = result({ mastery_grade: { result: { question_id: 'c', is_correct: true } } });
  const skip = result({ mastery_skip_question: { skipped: true, question_id: 'b' } });
  const events = [posed('a'), posed('b'), posed('c')];
  const open = (...more: typeof events) => openMasteryQuestion([...events, ...more], [])?.questionId;

  expect([open(), open(grade), open(grade, skip), open(grade, posed('c'))]).toEqual(['c', 'b', 'a', 'b']);
  expect(openMasteryQuestion(events, ['c'])?.questionId).toBe('b');

  const noGrade = result({ mastery_grade: { question_id: 'c' } });
  const noSkip = result({ mastery_skip_question: { skipped: 'true', question_id: 'b' } });
  expect([collectMasteryGrades([noGrade]).size, collectMasterySkips([noSkip]).size]).toEqual([0, 0]);
});

test('progress is told to everyone who listens, once', () => {
  const heard = jest.fn();
  jest.spyOn(console, 'warn').mockImplementation();
  const stops = [
    onMasteryProgress(() => {
      throw new Error('broken');
    }),
    onMasteryProgress(heard),
    onMasteryProgress(heard),
  ];
  markMasteryProgress('path');
  stops.forEach((stop) => stop());
  markMasteryProgress('path');
  expect(heard.mock.calls).toEqual([['path']]);
});
