import { createSession, makeChat } from '../../../server/chat/sessions';
import { phoneFetch } from '../../../server/phone';
import { createSandbox, type Sandbox } from '../../../server/sandbox';
import {
  deleteSession,
  getSession,
  listChatSessions,
  listSessions,
  normalizeMessageContent,
  recordQuizResults,
} from './client';
import { buildDisplayMessages } from './display';

const owner = 1005;
let sandbox: Sandbox;
beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000005');
});

test('guided learning has its own place, and a deleted conversation none', async () => {
  const preferences = { capability: 'mastery_path', selected_branches: {}, mastery_path_id: ' p ' };
  const { session_id } = createSession(sandbox.world, owner, { preferences });
  const [all, chats] = await Promise.all([listSessions(), listChatSessions()]);
  expect(all.find((session) => session.session_id === session_id)?.preferences.mastery_path_id).toBe('p');
  expect(chats).toHaveLength(all.length - 1);

  await deleteSession(session_id);
  expect(await listSessions(1, 1)).toEqual(all.slice(2, 3));
  await expect(getSession(session_id)).rejects.toMatchObject({ status: 404, reason: expect.anything() });

  sandbox.fault({ path: '/api/sessions', status: 200, body: {} });
  expect(await listSessions()).toEqual([]);
});

test('answers to a quiz are recorded with the turn that asked', async () => {
  const { session_id } = makeChat(sandbox.world, owner, 'Quiz', ['Ask me', 'Why?']);
  const answer = {
    question_id: 'q_1',
    question: 'Why?',
    question_type: 'choice',
    options: { A: 'So' },
    user_answer: 'B',
    correct_answer: 'A',
    explanation: '',
    is_correct: false,
  };
  await recordQuizResults(session_id, [answer], 'turn-7');
  const [entry] = sandbox.world.questionBanks.get(owner)?.entries ?? [];
  expect(entry).toMatchObject({ turn_id: 'turn-7', question_id: 'q_1', user_answer: 'B' });

  const { messages } = await getSession(session_id);
  expect(messages).toHaveLength(3);
  expect(buildDisplayMessages(messages, new Map())).toHaveLength(2);
});

test.each([
  [[{ text: 'See' }, { type: 'image_url' }, {}, 7], 'See [image] 7'],
  [{ content: '', message: 'Hi' }, 'Hi'],
  [null, ''],
  [' as it is ', ' as it is '],
])('a message kept as %j says %j', (kept, text) => expect(normalizeMessageContent(kept)).toBe(text));
