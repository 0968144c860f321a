import { buildDisplayMessages } from './display';
import { toStreamEvent } from './events';
import { message } from './fixtures';
import type { ChatMessage } from './types';

const answer = (id: number, content: string, more: Partial<ChatMessage> = {}) =>
  message(id, id - 1, { role: 'assistant', content, ...more });
const result = (metadata: object) => [toStreamEvent({ type: 'result', metadata })];
const rows = (...messages: ChatMessage[]) => buildDisplayMessages(messages, new Map());

test('only what the tutor says is shown, and what has no text offers nothing', () => {
  const thinking = answer(2, '<think>Hm</think>');
  const handingOn = answer(1, '<think>Hm</think>Yes\n{"target": "notebook", "reason": "to keep it"}');
  expect(rows(handingOn, thinking)).toMatchObject([
    { content: 'Yes', actions: { copy: true, del: true, regen: true } },
    { content: '', actions: undefined },
  ]);
  const blocked = answer(3, 'No', { metadata: { compliance_error: 'CONTENT_BLOCKED' } });
  expect(rows(blocked, answer(-4, 'New'), answer(5, 'x', { capability: 'keen_solve' }))).toMatchObject([
    { compliance: 'CONTENT_BLOCKED', actions: undefined },
    { actions: { copy: true, del: false, regen: false } },
    { actions: { del: true, regen: false } },
  ]);
  expect(rows(message(1), message(-2)).map(({ canEdit }) => canEdit)).toEqual([true, false]);
});

describe('research', () => {
  const outline = (id: number) =>
    answer(id, `outline ${id}`, {
      capability: 'keen_research',
      events: result({ outline_preview: [{ title: 'A' }], topic: 'T' }),
    });
  const report = (id: number) => answer(id, `report ${id}`, { capability: 'keen_research' });

  test('shows each report with the nearest outline before it, and always shows it', () => {
    expect(rows(outline(1), outline(2), report(3), report(4))).toMatchObject([
      { content: 'outline 1', outlinePreview: [{ title: 'A', overview: '' }], outlineTopic: 'T' },
      { id: 2, content: 'report 3', outlinePreview: [{ title: 'A' }] },
      { id: 4, content: 'report 4' },
    ]);
  });
});

describe('a quiz', () => {
  const questions = ['q_1', 'q_2'].map((question_id) => ({ qa_pair: { question_id, question: 'Why?' } }));
  const quiz = answer(2, '', {
    capability: 'keen_question',
    events: result({ summary: { results: questions } }),
  });
  const record = (id: number, ...lines: string[]) =>
    message(id, id - 1, { content: ['[Quiz Performance]', ...lines].join('\n') });

  test('has the answers that were recorded for it, the last one to each question', () => {
    const [row, ...others] = rows(
      quiz,
      record(
        3,
        '1. [q_1] Why? -> Answered: A (Correct)',
        '2. [q_2] x -> Answered: C (Incorrect, correct: A)',
      ),
      record(4, '1. [q_1] Why? -> Answered: B (Incorrect, correct: A)', 'nothing'),
    );
    expect(others).toEqual([]);
    expect(row?.quizAnswers).toMatchObject([
      { questionId: 'q_1', userAnswer: 'B', isCorrect: false, correctAnswer: 'A' },
      { questionId: 'q_2', userAnswer: 'C', isCorrect: false, correctAnswer: 'A' },
    ]);
  });

  test('never takes the answers of another one', () => {
    const other = [{ question_id: 'q_1', question: 'How?' }];
    const second = answer(3, '', {
      capability: 'keen_question',
      events: result({ summary: { results: other } }),
    });
    const late = record(
      4,
      '1. [q_1] Why? -> Answered: A (Correct)',
      '1. [q_1] How? -> Answered: B (Correct)',
    );
    const given = rows(quiz, second, late).map(({ quizAnswers }) =>
      quizAnswers?.map((one) => one.userAnswer),
    );
    expect(given).toEqual([['A'], ['B']]);
  });

  test('gets no answers that belong to none', () => {
    expect(rows(record(1, '1. [q_1] Why? -> Answered: A (Correct)'), quiz)[0]?.quizAnswers).toBeUndefined();
  });
});

test('the choices of guided learning stay with the text', () => {
  const options = [
    { label: 'A', body: 'one' },
    { label: 'B', body: '<br>' },
  ];
  const posed = { mastery_question: { question_id: 'q', prompt: 'How many?', options } };
  const events = [toStreamEvent({ type: 'tool_result', metadata: posed })];
  const [row] = rows(answer(1, 'Now you:', { capability: 'mastery_path', events }));
  expect(row?.content).toBe('Now you:\n\nHow many?  \n**A.** one  \n**B.** \\<br>');
});

test('a row that did not change is the same object', () => {
  const [first, second] = [message(1), answer(2, 'Yes')];
  const siblings = (total: number) => new Map([[2, { total, index: 1, siblingIds: [2, 3], parentId: 1 }]]);
  const before = buildDisplayMessages([first, second], siblings(2));
  const same = buildDisplayMessages([first, second, message(5, 2)], siblings(2));
  const changed = buildDisplayMessages([first, second], siblings(3));
  expect([same[0] === before[0], same[1] === before[1]]).toEqual([true, true]);
  expect([changed[0] === before[0], changed[1] === before[1]]).toEqual([true, false]);
  expect(changed[1]?.sibling).toEqual({ index: 1, total: 3 });
});
