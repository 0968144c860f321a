/*
 * Tests the chat from outside, over HTTP and a WebSocket, against a sandbox server started afresh
 * for each test. `ask` reads the sessions API and `listen` opens a socket that gathers its frames;
 * both use the shared `server` and `token` as they are at the time of the call. Some tests also
 * reach into the server's world to set up what a client could not.
 */
import { once } from 'node:events';
import WebSocket from 'ws';

import { openSession } from '../auth';
import { startSandbox, type RunningSandbox } from '../start';
import { addMessage, quizRecord, type ChatMessage, type Frame } from './sessions';

let server: RunningSandbox;
let token: string;

beforeEach(async () => {
  server = await startSandbox();
  // Much quicker than the usual 20 ms, yet the answer still comes in pieces, so a connection can
  // drop between them.
  server.sandbox.world.chats.paceMs = 1;
  token = openSession(server.sandbox.world, '13800000001');
});
afterEach(() => server.close());

const ask = async (path: string) =>
  (
    await fetch(`${server.url}/api/sessions${path}`, { headers: { Authorization: `Bearer ${token}` } })
  ).json();

interface Heard extends Frame {
  turn_id: string;
  session_id: string;
  seq: number;
}

async function listen() {
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/ws?token=${encodeURIComponent(token)}`);
  const frames: Heard[] = [];
  socket.on('message', (data) => frames.push(JSON.parse(String(data))));
  // Without a listener, an `error` event would be thrown and end the test run.
  socket.on('error', () => undefined);
  await once(socket, 'open');
  const send = (command: object) => socket.send(JSON.stringify({ protocol_version: '2.0', ...command }));
  const until = async (type: string) => {
    // Frames that came earlier count too. The listener above was added first, so a new frame is
    // already in the list when this wait ends.
    while (!frames.some((frame) => frame.type === type)) await once(socket, 'message');
    return frames.find((frame) => frame.type === type)!;
  };
  return { socket, frames, send, until };
}

const question = { type: 'start_turn', capability: '', session_id: null, attachments: [], language: 'en' };

test('a dropped connection finds the rest of the answer', async () => {
  const first = await listen();
  first.send({ ...question, content: 'drop the connection' });
  await once(first.socket, 'close');

  const { turn_id, session_id, seq } = first.frames.at(-1)!;
  const second = await listen();
  second.send({ type: 'resume_from', turn_id, seq });
  const { metadata } = await second.until('done');
  const heard = [...first.frames, ...second.frames];
  // Numbers run from 1 without a gap or a repeat across both connections, so nothing was lost or
  // sent twice.
  expect(heard.map((frame) => frame.seq)).toEqual(heard.map((_, index) => index + 1));

  const { messages, active_turn_id } = await ask(`/${session_id}`);
  const said = heard.filter(({ type }) => type === 'content').map(({ content }) => content);
  expect(messages).toMatchObject([
    { role: 'user', content: 'drop the connection' },
    { id: metadata?.assistant_message_id, content: said.join('') },
  ]);
  expect(active_turn_id).toBeNull();
});

test('a new answer stands beside the old one, also where an old quiz was answered since', async () => {
  const { send, until, frames } = await listen();
  send({ ...question, content: 'Why?' });
  const { session_id } = await until('done');
  // Otherwise the `done` of the first answer would satisfy the next wait at once.
  frames.length = 0;
  const session = server.sandbox.world.chats.sessions.find((one) => one.session_id === session_id)!;
  // Without a parent given, the record goes under the answer, the last message shown.
  addMessage(server.sandbox.world, session, { role: 'user', content: quizRecord });
  send({ type: 'regenerate', session_id });
  await until('done');
  const { messages } = await ask(`/${session_id}`);
  // In order: question, first answer, quiz record, new answer. The new answer hangs under the
  // question, not under the record.
  expect(messages.map((message: ChatMessage) => message.parent_message_id)).toEqual([
    null,
    messages[0].id,
    messages[1].id,
    messages[0].id,
  ]);
});

test('everyone finds earlier chats, and only their own', async () => {
  const { sessions } = await ask('');
  expect(sessions.length).toBeGreaterThan(3);
  // From here on `ask` speaks for another person.
  token = openSession(server.sandbox.world, '13800000002');
  expect(await ask(`/${sessions[0].session_id}`)).toMatchObject({ detail: expect.anything() });
});
