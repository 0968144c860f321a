import { act, render, waitFor } from '@testing-library/react-native';
import { useEffect } from 'react';
import WebSocket from 'ws';

import { listMarket } from '@/lib/knowledge/client';

import { openSession } from '../../../server/auth';
import { makeChat } from '../../../server/chat/sessions';
import { startSandbox, type RunningSandbox } from '../../../server/start';
import { ChatProvider } from './ChatProvider';
import {
  useConversation,
  useLiveAnswer,
  type Conversation,
  type ConversationParams,
  type LiveAnswer,
} from './useConversation';

const person = { user_id: 1001 };
jest.mock('@/lib/session', () => ({ useAuth: () => ({ status: person }), onUserChange: jest.fn() }));

let server: RunningSandbox;
let token: string;

beforeEach(async () => {
  server = await startSandbox();
  server.sandbox.world.chats.paceMs = 2;
  token = openSession(server.sandbox.world, '13800000001');
  const here = (url: string) => url.replace(/^\w+:\/\/[^/]+/, '');
  global.fetch = async (input, init = {}) =>
    server.sandbox.fetch(
      new Request(`http://sandbox.test${here(String(input))}`, {
        ...init,
        headers: { ...init.headers, Authorization: `Bearer ${token}` },
      }),
    );
  class Socket extends WebSocket {
    constructor(url: string) {
      super(`${server.url.replace('http', 'ws')}${here(url)}?token=${encodeURIComponent(token)}`);
    }
  }
  Object.assign(global, { WebSocket: Socket });
});
afterEach(() => server.close());

let current: { chat: Conversation; live: LiveAnswer | null };

function Screen(params: ConversationParams) {
  const chat = useConversation(params);
  const live = useLiveAnswer(chat.live);
  useEffect(() => {
    current = { chat, live };
  });
  return null;
}

/** Opens one conversation after the other in the same app. */
function open(params: ConversationParams) {
  visits += 1;
  const screens = (
    <ChatProvider>
      <Screen key={visits} {...params} />
    </ChatProvider>
  );
  if (app) app.rerender(screens);
  else app = render(screens);
}
let app: ReturnType<typeof render> | undefined;
let visits = 0;
afterEach(() => (app = undefined));

const chat = () => current.chat;
const rows = () => chat().rows.map(({ content }) => content);
const finished = () => waitFor(() => expect(chat().isAnswering).toBe(false));

test('a question is answered while one watches, and both are there with their saved ids', async () => {
  open({ sessionId: 'new' });
  act(() => void expect(chat().send({ text: 'Why is the sky blue?' })).toBe(true));
  expect(rows()).toEqual(['Why is the sky blue?']);
  expect([chat().canSend, current.live]).toMatchObject([false, { text: '', status: 'thinking' }]);
  await waitFor(() => expect(current.live?.text).toMatch(/^Good/));
  await finished();
  await waitFor(() => expect(chat().rows[0]?.canEdit).toBe(true));
  expect(rows()[1]).toMatch(/^Good question!.*yourself\?$/s);
  expect(chat()).toMatchObject({ title: 'Why is the sky blue?', sessionId: expect.stringMatching(/^chat/) });
});

test('an answer is whole after the connection dropped in its middle', async () => {
  open({ sessionId: 'new' });
  act(() => void chat().send({ text: 'drop the connection' }));
  await finished();
  expect(rows()[1]).toBe('This sentence begins before the connection drops and ends after it is back.');
});

test('someone who comes back to a running answer finds all of it', async () => {
  open({ sessionId: 'new' });
  act(() => void chat().send({ text: 'long answer' }));
  await waitFor(() => expect(current.live?.text.length).toBeGreaterThan(100));
  const sessionId = chat().sessionId ?? '';
  open({ sessionId: 'new' });
  open({ sessionId });
  await waitFor(() => expect(current.live?.text).toMatch(/^## 1\./));
  act(() => chat().stop());
  expect(rows()).toEqual(['long answer']);
  await waitFor(() => expect(chat().rows[0]?.canEdit).toBe(true));
  act(() => void expect(chat().edit(chat().rows[0]?.id ?? 0, 'Why?')).toBe(true));
  expect(chat().rows).toMatchObject([{ content: 'Why?', sibling: { index: 2, total: 2 } }]);
  expect(chat().isAnswerShown).toBe(true);
  act(() => chat().showBranch(chat().rows[0]?.id ?? 0, -1));
  expect(chat().isAnswerShown).toBe(false);
});

test('a question that the tutor asked is still open when the app was closed meanwhile', async () => {
  open({ sessionId: 'new' });
  act(() => void chat().send({ text: 'ask me first' }));
  await waitFor(() => expect(chat().askUser).toBeDefined());
  const sessionId = chat().sessionId ?? '';
  const payload = chat().askUser?.payload;
  app?.unmount();
  app = undefined;
  open({ sessionId });
  await waitFor(() => expect(chat().askUser?.payload).toEqual(payload));
});

test('a question waits for the knowledge bases that the person must agree to', async () => {
  const [base] = await listMarket();
  const selectKnowledgeBase = jest.fn();
  open({
    sessionId: 'new',
    turnFields: () => ({ knowledge_bases: [base?.id ?? ''] }),
    selectKnowledgeBase,
  });
  act(() => void chat().send({ text: 'Why?' }));
  await waitFor(() => expect(chat().mountRequest).toMatchObject({ names: [base?.name], isBusy: false }));

  server.sandbox.fault({ path: '/api/knowledge-bases/*', status: 403, body: { detail: 'Full' }, times: 1 });
  act(() => chat().confirmMount());
  await waitFor(() => expect(chat().mountRequest?.error).toBe('Full'));
  expect(selectKnowledgeBase).not.toHaveBeenCalled();
  act(() => chat().confirmMount());
  await waitFor(() => expect(chat().mountRequest).toBeNull());
  expect(selectKnowledgeBase).toHaveBeenCalledWith(base?.id);
  await finished();
  expect(rows()).toEqual(['Why?', expect.stringContaining('Good question')]);
  expect(server.sandbox.world.mounts).toMatchObject([{ id: base?.id, scope_id: chat().sessionId }]);
});

test('guided learning begins by itself, and with the materials that were chosen', async () => {
  const [base] = await listMarket();
  const learning = { capability: 'mastery_path', masteryPathId: 'p', firstWords: 'Begin' };
  open({ sessionId: 'new', ...learning, turnFields: () => ({ knowledge_bases: [base?.id ?? ''] }) });
  await waitFor(() => expect(chat().mountRequest?.names).toEqual([base?.name]));
});

describe('an earlier conversation', () => {
  const earlier = () => {
    const texts = ['Why?', 'Because.', 'And why?', 'So.'];
    return makeChat(server.sandbox.world, person.user_id, 'Reasons', texts).session_id;
  };

  test('that could not be read can be read again, and takes no question before', async () => {
    server.sandbox.fault({ path: '/api/sessions/*', status: 503, times: 1 });
    open({ sessionId: earlier() });
    expect(chat()).toMatchObject({ isLoading: true, canSend: false });
    await waitFor(() => expect(chat().loadError).toMatchObject({ status: 503 }));
    expect(chat().send({ text: 'Too early' })).toBe(false);
    act(() => chat().reload());
    await waitFor(() => expect(rows()).toEqual(['Why?', 'Because.', 'And why?', 'So.']));
    expect(chat()).toMatchObject({ title: 'Reasons', loadError: undefined, canSend: true });
  });

  test('loses an answer with its question, once the server agrees', async () => {
    open({ sessionId: earlier() });
    await waitFor(() => expect(chat().rows).toHaveLength(4));
    const { id = 0 } = chat().rows[1] ?? {};
    server.sandbox.fault({ path: '/api/sessions/*', method: 'DELETE', status: 409, times: 1 });
    await act(() => expect(chat().remove(id)).rejects.toThrow('still generating'));
    expect(rows()).toHaveLength(4);
    await act(() => chat().remove(id));
    expect(rows()).toEqual(['And why?', 'So.']);
  });

  test('shows another answer beside the first, and keeps the choice', async () => {
    const sessionId = earlier();
    open({ sessionId });
    await waitFor(() => expect(chat().canSend).toBe(true));
    act(() => void chat().regenerate());
    await finished();
    expect(chat().rows.at(-1)).toMatchObject({ sibling: { index: 2, total: 2 } });
    act(() => chat().showBranch(chat().rows.at(-1)?.id ?? 0, -1));
    expect(rows().at(-1)).toBe('So.');

    const { sessions } = server.sandbox.world.chats;
    const kept = sessions.find(({ session_id }) => session_id === sessionId)?.preferences;
    await waitFor(() => expect(Object.values(kept?.selected_branches ?? {})).toHaveLength(1));
    open({ sessionId });
    await waitFor(() => expect(rows().at(-1)).toBe('So.'));
  });
});
