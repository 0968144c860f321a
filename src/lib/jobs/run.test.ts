/*
 * Plays the server's part against `createJob`: the socket is mocked, and the helpers call the
 * functions that the connection gave to the newest mock client. A test starts a job, sends it
 * events or breaks its line, and then checks the job's state or the commands passed to `send`.
 */
import { toStreamEvent, UnifiedWSClient } from '@/lib/chat';

import { countedProgress, type JobKind } from './job';
import { createJob } from './run';

jest.mock('@/lib/chat/socket');
jest.mock('@/lib/session', () => ({ refresh: jest.fn(), onUserChange: jest.fn() }));
const Client = jest.mocked(UnifiedWSClient);

const latest = jest.fn(async () => [{ id: 'old', status: 'ready', turn_id: '', error: '', created_at: 1 }]);
const kind: JobKind = {
  capability: 'exam_paper',
  progressIn: countedProgress,
  idField: 'paper_id',
  needsId: true,
  latest,
};
const order = { content: 'Fractions', language: 'en' };

/** The newest line to the server, which may name no conversation. */
const hear = (event: object) => Client.mock.calls.at(-1)?.[0](toStreamEvent({ turn_id: 't', ...event }));
const sent = () => jest.mocked(Client.mock.instances.at(-1)!.send).mock.calls.map(([command]) => command);
const leave = () => Client.mock.calls.at(-1)?.[3]?.onSent?.(sent().at(-1)!, 0);
const reopen = () => Client.mock.calls.at(-1)?.[2]?.();

async function started() {
  const job = createJob(kind);
  await job.start(order);
  leave();
  return job;
}

beforeEach(() => {
  Client.mockClear();
  // On the prototype it also holds for clients that exist already, so the cancel test can cut and
  // restore the line under a running job.
  Object.defineProperty(Client.prototype, 'connected', { value: true, writable: true, configurable: true });
});

test('a job tells how far it is, and what it has made', async () => {
  const job = await started();
  expect(sent()).toEqual([
    { type: 'start_turn', capability: 'exam_paper', session_id: null, content: 'Fractions', language: 'en' },
  ]);
  expect(job.state.get().phase).toBe('starting');
  hear({ type: 'session' });
  expect(job.state.get().phase).toBe('running');
  hear({ type: 'content', metadata: { call_kind: 'exam_progress', stage: 'quizzing', done: 3, total: 10 } });
  expect(job.state.get()).toMatchObject({ stage: 'quizzing', done: 3, total: 10 });
  // The `session` event has bound the job to turn t, so another turn's error must not end it, nor
  // a result that lacks the `paper_id` this kind needs.
  hear({ type: 'error', turn_id: 'other', content: 'Not mine' });
  hear({ type: 'result', metadata: {} });
  expect(job.state.get().phase).toBe('running');
  hear({ type: 'result', metadata: { paper_id: 7, status: 'draft' } });
  hear({ type: 'error', content: 'Too late' });
  expect(job.state.get()).toMatchObject({
    phase: 'ready',
    recordId: '7',
    recordStatus: 'draft',
    error: null,
  });
});

test.each([
  [
    { type: 'error', content: 'No', metadata: { error_code: 'x' } },
    { code: 'x', message: 'No' },
  ],
  [
    { type: 'protocol_error', turn_id: '', error_code: 'busy', message: 'Wait' },
    { code: 'busy', message: 'Wait' },
  ],
  [{ type: 'done' }, { code: '', message: '' }],
])('%j ends it with the reason', async (event, error) => {
  // No turn is known yet. An event that carries t is taken up as the job's own; the
  // `protocol_error` names no turn and counts by its type alone.
  const job = await started();
  hear(event);
  expect(job.state.get()).toMatchObject({ phase: 'failed', error });
});

test('a cancelled job stays cancelled, and the line stays until the server has heard of it', async () => {
  jest.useFakeTimers();
  const job = await started();
  job.cancel();
  // The cancel found a command that was sent but has no turn yet, so closing keeps the connection
  // until the next event tells which turn to stop.
  job.close();
  hear({ type: 'session' });
  expect(sent().at(-1)).toMatchObject({ type: 'cancel_turn', turn_id: 't' });
  expect(job.state.get()).toMatchObject({ phase: 'failed', error: { code: 'cancelled' } });

  const [client] = Client.mock.instances.slice(-1);
  Object.assign(Client.prototype, { connected: false });
  // The farewell looks at the line every 90 s and waits again while it is down: six times in these
  // 600 s. The seventh look, at 630 s, falls into the next advance and finds the line up.
  jest.advanceTimersByTime(600_000);
  expect(client?.disconnect).not.toHaveBeenCalled();
  Object.assign(Client.prototype, { connected: true });
  jest.advanceTimersByTime(90_000);
  expect(client?.disconnect).toHaveBeenCalled();
  jest.useRealTimers();
});

test('where the line breaks before the first answer, the record that was made is followed, and nothing is sent twice', async () => {
  const job = await started();
  // Queued only after the start, which asks `latest` itself: the job must know just `old` from
  // before, so that `new` stands out as its own.
  latest.mockResolvedValueOnce([
    { id: 'new', status: 'generating', turn_id: 't9', error: '', created_at: 2 },
    { id: 'old', status: 'ready', turn_id: '', error: '', created_at: 1 },
  ]);
  reopen();
  await new Promise((resolve) => setTimeout(resolve));
  expect(sent().map(({ type }) => type)).toEqual(['start_turn', 'subscribe_turn']);
  hear({ type: 'result', turn_id: 't9', metadata: { paper_id: 'new' } });
  expect(job.state.get()).toMatchObject({ phase: 'ready', recordId: 'new' });

  const lost = await started();
  // `latest` gives its usual single record again. That one was known before, so nothing was made,
  // and the job fails instead of ordering twice.
  reopen();
  await new Promise((resolve) => setTimeout(resolve));
  expect(sent()).toHaveLength(1);
  expect(lost.state.get()).toMatchObject({ phase: 'failed', error: { code: 'ws_unavailable' } });
});

test.each([
  ['what it began', 0, ['start_turn', 'cancel_turn']],
  ['nothing that was ordered later', 60, ['start_turn']],
])('a cancel before the first answer, on a line that breaks, stops %s', async (_, secondsLater, expected) => {
  const job = await started();
  job.cancel();
  // The job's own record must be made less than 2 s after the cancel. Cancelled at 100.4 s, a
  // record of 100 s passes (100000 < 102400), and one of 160 s does not.
  const created_at = Math.floor(Date.now() / 1000) + secondsLater;
  latest.mockResolvedValueOnce([{ id: 'new', status: 'generating', turn_id: 't9', error: '', created_at }]);
  reopen();
  await new Promise((resolve) => setTimeout(resolve));
  expect(sent().map(({ type }) => type)).toEqual(expected);
});
