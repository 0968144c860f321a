/*
 * Drives `startQuizJudge` through a played socket. `judge` puts that class in place of the global
 * `WebSocket`, starts a judgment, opens the socket and hands back the list of what the callbacks
 * heard. Each test then plays the server's part and compares the list, where pieces stand bare and
 * endings begin with `done: ` or `error: `.
 */
import { startQuizJudge, type JudgeRequest } from './judge';

/** A socket whose server's part the test plays. */
class PlayedSocket {
  /**
   * `startQuizJudge` makes its socket itself, so the constructor leaves the newest one here for
   * `judge`.
   */
  static last: PlayedSocket;
  onopen?: () => void;
  onmessage?: (event: { data: string }) => void;
  onclose?: () => void;
  onerror?: () => void;
  send = jest.fn();
  /**
   * Closing calls `onclose` at once, so a finished judgment that closes its socket must not report
   * that as an error.
   */
  close = jest.fn(() => this.onclose?.());

  constructor() {
    PlayedSocket.last = this;
  }

  tell(...frames: object[]) {
    for (const frame of frames) this.onmessage?.({ data: JSON.stringify(frame) });
  }
}

const request: JudgeRequest = {
  question: 'Why?',
  question_type: 'written',
  options: null,
  correct_answer: 'Because',
  explanation: '',
  user_answer: 'So',
  language: 'en',
};

async function judge() {
  Object.assign(globalThis, { WebSocket: PlayedSocket });
  const heard: string[] = [];
  const close = startQuizJudge(request, {
    onChunk: (words) => heard.push(words),
    onDone: (judgment) => heard.push(`done: ${judgment}`),
    onError: ({ message }) => heard.push(`error: ${message}`),
  });
  // The socket is made after an `await`, so pending promises have to run before `last` is read.
  await new Promise(setImmediate);
  const socket = PlayedSocket.last;
  socket.onopen?.();
  return { heard, close, socket };
}

test('a judgment comes piece by piece and ends once', async () => {
  const { heard, socket } = await judge();
  expect(JSON.parse(socket.send.mock.calls[0][0])).toEqual(request);
  socket.onmessage?.({ data: 'noise' });
  socket.tell(
    { type: 'text', content: 'Near' },
    { type: 'text', content: 5 },
    { type: 'text', content: 'ly' },
  );
  // The first ending counts: the error after `done` must leave no trace in the list.
  socket.tell({ type: 'done' }, { type: 'error', content: 'late' });
  expect(heard).toEqual(['Near', 'ly', 'done: Nearly']);
});

test.each([
  ['the server says why', (socket: PlayedSocket) => socket.tell({ type: 'error', content: 'busy' }), 'busy'],
  ['the server says nothing', (socket: PlayedSocket) => socket.tell({ type: 'error' }), 'AI judge failed.'],
  [
    'the connection ends',
    (socket: PlayedSocket) => socket.onclose?.(),
    'AI judge connection closed unexpectedly.',
  ],
])('a judgment that breaks off is told: %s', async (_, breakOff, message) => {
  const { heard, socket } = await judge();
  socket.tell({ type: 'text', content: 'Near' });
  breakOff(socket);
  expect(heard).toEqual(['Near', `error: ${message}`]);
});

test('nothing is heard once the screen has closed it', async () => {
  const { heard, close, socket } = await judge();
  close();
  socket.tell({ type: 'text', content: 'Near' });
  expect(socket.close).toHaveBeenCalled();
  expect(heard).toEqual([]);
});
