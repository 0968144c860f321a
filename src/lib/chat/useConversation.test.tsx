import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import WebSocket from 'ws';

import { openSession } from '../../../server/auth';
import { makeChat } from '../../../server/chat/sessions';
import { startSandbox, type RunningSandbox } from '../../../server/start';
import { ChatProvider } from './ChatProvider';
import { useConversation, useLiveAnswer, type ConversationParams } from './useConversation';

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
  global.WebSocket = class extends WebSocket {
    constructor(url: string) {
      super(`${server.url.replace('http', 'ws')}${here(url)}?token=${encodeURIComponent(token)}`);
    }
  } as unknown as typeof global.WebSocket;
});
afterEach(() => server.close());

const wrapper = ({ children }: { children: ReactNode }) => <ChatProvider>{children}</ChatProvider>;

function open(params: ConversationParams) {
  const { result, unmount } = renderHook(
    () => {
      const chat = useConversation(params);
      return { chat, live: useLiveAnswer(chat.live) };
    },
    { wrapper },
  );
  const chat = () => result.current.chat;
  const rows = () => chat().rows.map(({ content }) => content);
  const finished = () => waitFor(() => expect(chat().isAnswering).toBe(false));
  return { chat, rows, finished, unmount, live: () => result.current.live };
}

test('a question is answered while one watches, and both are there with their saved ids', async () => {
  const { chat, rows, finished, live } = open({ sessionId: 'new' });
  act(() => void expect(chat().send({ text: 'Why is the sky blue?' })).toBe(true));
  expect(rows()).toEqual(['Why is the sky blue?']);
  expect([chat().canSend, live()]).toMatchObject([false, { text: '', status: 'thinking' }]);
  await waitFor(() => expect(live()?.text).toMatch(/^Good/));
  await finished();
  await waitFor(() => expect(chat().rows[0]?.canEdit).toBe(true));
  expect(rows()[1]).toMatch(/^Good question!.*yourself\?$/s);
  expect(chat()).toMatchObject({ title: 'Why is the sky blue?', sessionId: expect.stringMatching(/^chat/) });
});
