import { extractAskUserPayload, normaliseAskUserPayload } from './askUser';
import { toStreamEvent } from './events';

const asking = (ask_user: object, tool_call_id?: string) =>
  toStreamEvent({ type: 'tool_result', metadata: { tool_call_id, tool_metadata: { ask_user } } });
const resolving = (more: object) =>
  toStreamEvent({ type: 'progress', metadata: { ask_user_resolved: true, ...more } });
const colour = { questions: [{ id: 7, prompt: 'Which colour?' }] };

test('questions are read as they come, and those that ask nothing are left out', () => {
  const questions = [
    { question: 'hidden', prompt: '' },
    { question: ' Level? ', options: [' A ', '', { label: 'B', description: ' hard ' }, { label: ' ' }, 3] },
    { prompt: 'Topics?', multiSelect: 1, allow_free_text: false, placeholder: ' ' },
  ];
  expect(normaliseAskUserPayload({ intro: ' ', questions })).toEqual({
    questions: [
      {
        id: 'q1',
        prompt: 'Level?',
        multi_select: false,
        options: ['A', { label: 'B', description: 'hard' }],
        allow_free_text: true,
      },
      { id: 'q2', prompt: 'Topics?', multi_select: true, options: [], allow_free_text: false },
    ],
  });
  expect(normaliseAskUserPayload({ questions: [{}] })).toBeUndefined();
});

test('the older form asks one question', () => {
  const payload = normaliseAskUserPayload({ question: 'Go on?', options: ['Yes', 'No', 'Later'] });
  expect(payload?.questions).toMatchObject([
    { id: 'q1', options: ['Yes', 'No', 'Later'], allow_free_text: true },
  ]);
});

test.each([
  ['its own answers', 'c1', { ask_user_tool_call_id: 'c1', answers: [{ id: 7, text: 'Red' }, {}] }, 'Red'],
  ['a preview', 'c1', { ask_user_tool_call_id: 'c1', answers: [], reply_preview: 'Blue' }, 'Blue'],
  ['no ids at all', undefined, { reply_preview: 'Blue' }, 'Blue'],
  ["another call's answers", 'c1', { ask_user_tool_call_id: 'c2', reply_preview: 'Blue' }, undefined],
  ['answers without an id', 'c1', { reply_preview: 'Blue' }, undefined],
])('a questionnaire with %s', (_, call, resolution, text) => {
  const card = extractAskUserPayload([asking(colour, call), resolving(resolution)]);
  expect(card).toMatchObject({ resolved: text !== undefined });
  expect(card?.answers).toEqual(text && [{ questionId: '7', text }]);
});

test('a second questionnaire is open again', () => {
  const events = [asking(colour), resolving({ reply_preview: 'Red' }), asking({ question: 'And now?' })];
  expect(extractAskUserPayload(events)).toMatchObject({
    resolved: false,
    payload: { questions: [{ prompt: 'And now?' }] },
  });
});
