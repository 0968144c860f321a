import { toStreamEvent } from './events';
import {
  extractMathAnimatorResult,
  extractQuizQuestions,
  extractStreamingQuizQuestions,
  extractVisualizeResult,
  normalizeQuizQuestionType,
  resolveChoiceAnswerKey,
  resolveConceptAnswer,
} from './toolResults';

test.each([
  ['Multiple Choice', 'choice'],
  [' MCQ ', 'choice'],
  ['true false', 'concept'],
  ['Fill in the blank', 'fill_in_blank'],
  ['fill-in-blank', 'short_answer'],
  [undefined, 'short_answer'],
])('the type %j is %s', (type, name) => expect(normalizeQuizQuestionType(type)).toBe(name));

test.each([
  ['b', 'B'],
  ['15', 'B'],
  ['c', 'C'],
  ['B. 15', 'B'],
  ['（a）', 'A'],
  ['', ''],
])('the answer %j names the option %j', (answer, key) =>
  expect(resolveChoiceAnswerKey(answer, { A: '12', B: 15 })).toBe(key),
);

test('true and false are known in any writing, and nothing else is', () => {
  expect([' TRUE ', false, 'yes'].map(resolveConceptAnswer)).toEqual(['true', 'false', '']);
});

describe('a quiz', () => {
  const emitted = (question_index: number, question_id: string, question: string) =>
    toStreamEvent({
      type: 'content',
      metadata: { call_kind: 'quiz_question_emitted', question_index, qa_pair: { question_id, question } },
    });

  test('comes question by question, in its own order and without doubles', () => {
    const events = [
      emitted(2, 'c', 'C?'),
      emitted(0, '', 'A?'),
      emitted(1, 'b', 'B?'),
      emitted(2, 'c', 'C!?'),
    ];
    const questions = extractStreamingQuizQuestions(events)?.map(({ question }) => question);
    expect(questions).toEqual(['A?', 'B?', 'C!?']);
    expect(extractStreamingQuizQuestions([])).toBeUndefined();
  });

  test('shows the texts of its options, however they come', () => {
    const options = { A: '12', B: 15, C: { text: 'apples' }, D: { body: '$x$', label: 'D' }, E: {} };
    const [question] = extractQuizQuestions({ summary: { results: [{ question: 'Q', options }] } }) ?? [];
    expect(question?.options).toEqual({ A: '12', B: '15', C: 'apples', D: '$x$', E: '' });
  });

  test('may come out empty, which is not the same as none', () => {
    expect(extractQuizQuestions({ summary: { results: [{ qa_pair: { question: '' } }] } })).toEqual([]);
    expect(extractQuizQuestions({ summary: { results: [] } })).toBeUndefined();
    const answers = extractQuizQuestions({ summary: { results: [{ question: 'Q', correct_answer: true }] } });
    expect(answers).toMatchObject([{ question: 'Q', correct_answer: 'true', question_type: 'short_answer' }]);
  });
});

test('drawings need their code, animations anything at all', () => {
  const code = { content: 'graph TD' };
  expect(extractVisualizeResult({ render_type: 'chartjs', code: {} })).toBeUndefined();
  expect(extractVisualizeResult({ render_type: 'canvas', code })).toBeUndefined();
  expect(extractVisualizeResult({ render_type: 'mermaid', code })).toMatchObject({
    code: { language: '', content: 'graph TD' },
    analysis: { render_type: 'mermaid' },
  });
  expect(extractVisualizeResult({ render_type: 'manim_image', output_mode: 'image' })).toMatchObject({
    manim: { output_mode: 'image', artifacts: [], code: { language: 'python' } },
  });
  expect(extractMathAnimatorResult({ timings: {} })).toBeUndefined();
  const file = { type: 'video', url: '/a.mp4', filename: 'a.mp4' };
  const artifacts = [file, { type: 'video', url: '/b.mp4' }];
  expect(extractMathAnimatorResult({ output_mode: 'gif', artifacts })).toMatchObject({
    output_mode: 'video',
    artifacts: [file],
  });
});
