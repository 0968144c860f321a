/*
 * Drives `createDocumentRun` through the real client against a sandbox server, on fake timers, so
 * that time moves by `pass(ms)` and not by waiting. Trouble comes in two ways: `sandbox.fault`
 * makes the server answer badly or late, and `line` loses answers to requests that the server has
 * carried out. The outcome is checked in the panel's state, in the id on the device and in the
 * server's list.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { phoneFetch } from '../../../server/phone';
import { createSandbox, type Sandbox } from '../../../server/sandbox';
import { fetchMemoryDocContent, listActiveRuns, startMemoryRun, type DocumentLayer } from './client';
import { createDocumentRun } from './run';

const kept = 'qv:memory:active-run:L2:chat';
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const content = () => fetchMemoryDocContent('L2', 'chat');

let sandbox: Sandbox;
/** Stands between the phone and the server. */
let line: (path: string, answer: () => Promise<Response>) => Promise<Response>;

beforeEach(async () => {
  jest.useFakeTimers();
  // A kept id would otherwise send the next test's panel after a run of the last sandbox.
  await AsyncStorage.clear();
  sandbox = createSandbox();
  line = (_, answer) => answer();
  const fetch = phoneFetch(sandbox, '13800000001');
  // `line` is looked up at each request, so a test can swap it midway. It gets the method and path
  // without the query.
  global.fetch = (input, init) =>
    line(`${init?.method ?? 'GET'} ${new URL(String(input)).pathname}`, () => fetch(input, init));
});
afterEach(() => jest.useRealTimers());

/** The panel over a document, as someone opens it. */
async function openPanel(layer: DocumentLayer = 'L2', key = 'chat') {
  const onRewritten = jest.fn();
  const run = createDocumentRun(layer, key, onRewritten);
  // `open` goes on for as long as it watches a run, so it isn't awaited; `pass(0)` lets pending
  // promises settle without moving the clock.
  void run.open();
  await pass(0);
  return { ...run, onRewritten, seen: () => run.state.get() };
}

test('a run rewrites the document, tells each step once, and can be undone', async () => {
  const before = await content();
  const panel = await openPanel();
  expect(panel.seen().status).toBe('idle');
  void panel.start({ mode: 'update' });
  // `start` sets `running` before its first await, so this second call returns without a request.
  void panel.start({ mode: 'update' });
  expect(panel.seen().status).toBe('running');
  await pass(1000);
  expect(await AsyncStorage.getItem(kept)).toBe('run-1');
  await pass(10_000);

  expect(panel.seen()).toMatchObject({ status: 'completed', error: null });
  const { events } = panel.seen();
  expect(events.map(({ seq }) => seq)).toEqual(events.map((_, index) => index));
  expect(events.at(-1)?.payload).toEqual({ stage: 'run_ended', status: 'done' });
  expect(await content()).not.toBe(before);
  expect(panel.onRewritten).toHaveBeenCalledTimes(1);
  expect(await AsyncStorage.getItem(kept)).toBeNull();
  expect(jest.getTimerCount()).toBe(0);

  await panel.undo();
  expect(panel.seen()).toMatchObject({ status: 'idle', run: { undo_count: 0 } });
  expect(panel.seen().events.at(-1)?.payload.stage).toBe('undo_applied');
  expect(await content()).toBe(before);
  expect(panel.onRewritten).toHaveBeenCalledTimes(2);
  panel.clear();
  expect(panel.seen()).toMatchObject({ status: 'idle', events: [], run: null });
});

test('a run is followed through lost lines and from visit to visit, until the server knows its end', async () => {
  const panel = await openPanel();
  void panel.start({ mode: 'audit' });
  await pass(3000);
  // A 502 is tried again after a second; only 403 and 404 make the panel give a run up.
  sandbox.fault({ path: '/api/memory/*', status: 502 });
  await pass(20_000);
  expect(panel.seen().status).toBe('running');
  panel.leave();

  const offline = await openPanel();
  await pass(5000);
  sandbox.clearFaults();
  await pass(1000);
  expect(offline.seen().status).toBe('running');
  expect(offline.seen().events[0]?.payload.stage).toBe('run_started');
  offline.leave();
  await pass(60_000);

  // Leaving keeps the id on the device, so this visit still finds the run, which ended in between.
  // Settling forgets the id, and the next panel is idle.
  const late = await openPanel();
  expect(late.seen().status).toBe('completed');
  expect(late.onRewritten).toHaveBeenCalledTimes(1);
  expect((await openPanel()).seen().status).toBe('idle');
});

test.each([403, 404])('a run that answers %i is given up, and the next one is found', async (status) => {
  await AsyncStorage.setItem(kept, 'run-of-someone');
  sandbox.fault({ path: '/api/memory/runs/run-of-someone', status });
  // Called past the panel, so no id is kept and only the server's list can lead to `run-1`.
  await startMemoryRun('L2', 'chat', { mode: 'audit' });
  const panel = await openPanel();
  await pass(1000);
  expect(panel.seen()).toMatchObject({ status: 'running', run: { id: 'run-1' } });

  // The list may go on naming a run that is gone.
  sandbox.fault({ path: '/api/memory/runs/run-1/*', status });
  // The panel remembers `run-1` as unknown and skips it in the list; otherwise opening and giving
  // up would follow each other without end.
  await pass(5000);
  expect(panel.seen().status).toBe('idle');
  expect(await AsyncStorage.getItem(kept)).toBeNull();
});

test('a start without an answer is looked up, so that there is never a second run', async () => {
  const lost = () => Promise.reject(new TypeError('Network request failed'));
  line = (path, answer) => (path.endsWith('/start') ? answer().then(lost) : answer());
  const panel = await openPanel();
  void panel.start({ mode: 'audit' });
  await pass(1000);
  expect(panel.seen()).toMatchObject({ status: 'running', error: null, run: { id: 'run-1' } });

  let isOffline = false;
  // From the start on nothing gets through, so the lookup after it fails as well and the panel can
  // only report a failure.
  line = (path, answer) => {
    if (isOffline) return lost();
    isOffline = path.endsWith('/start');
    return isOffline ? answer().then(lost) : answer();
  };
  const other = await openPanel('L2', 'quiz');
  await other.start({ mode: 'audit' });
  expect(other.seen()).toMatchObject({ status: 'failed', error: { status: 0 } });
  isOffline = false;
  // The list is asked before anything is started: it still names the audit run, so that one is
  // followed and no update begins.
  void other.start({ mode: 'update' });
  await pass(1000);
  expect(other.seen()).toMatchObject({ status: 'running', error: null, run: { id: 'run-2' } });
  expect(other.seen().events[0]?.payload).toMatchObject({ mode: 'audit' });
});

test('a cancel before the start is answered ends the run as soon as it has an id, also for someone who left', async () => {
  for (const leaves of [false, true]) {
    sandbox.fault({ path: '/api/memory/runs/start', delayMs: 4000, times: 1 });
    const panel = await openPanel();
    void panel.start({ mode: 'audit' });
    // There is no id yet, so only the wish is noted. `watch` acts on it before it looks at the
    // signal, so leaving doesn't lose the cancel.
    void panel.cancel();
    if (leaves) panel.leave();
    await pass(5000);
    expect(panel.seen().status).toBe(leaves ? 'running' : 'cancelled');
    expect(await listActiveRuns()).toEqual([]);
  }
});

test('a run belongs to the document for which it was started', async () => {
  sandbox.fault({ path: '/api/memory/runs/start', delayMs: 4000, times: 1 });
  const chat = await openPanel();
  void chat.start({ mode: 'audit' });
  chat.leave();
  const quiz = await openPanel('L2', 'quiz');
  const chatAgain = await openPanel();
  // `starting` holds the pending start under the document's name. This panel waits for it, then
  // reads the id, which is kept before the start counts as answered.
  expect(chatAgain.seen().status).toBe('running');
  void chatAgain.start({ mode: 'audit' });
  await pass(6000);
  expect(quiz.seen().status).toBe('idle');
  expect(chatAgain.seen()).toMatchObject({ status: 'running', run: { id: 'run-1' } });
  expect(await listActiveRuns('L2')).toHaveLength(1);
});

test('a refused cancel or undo says so, and leaves the run as it is', async () => {
  // Only POST is refused, so polling goes on and the run can complete.
  sandbox.fault({ path: '/api/memory/runs/run-1/*', method: 'POST', status: 503, body: { detail: 'Busy' } });
  const panel = await openPanel();
  void panel.start({ mode: 'update' });
  await pass(1000);
  await panel.cancel();
  expect(panel.seen()).toMatchObject({ status: 'running', wish: null, error: { reason: 'Busy' } });
  await pass(10_000);
  expect(panel.seen()).toMatchObject({ status: 'completed', error: null });
  await panel.undo();
  expect(panel.seen()).toMatchObject({ status: 'completed', wish: null, error: { reason: 'Busy' } });
  // One call is for the end of the run, the other for the undo, which has the document reread even
  // when refused.
  expect(panel.onRewritten).toHaveBeenCalledTimes(2);
});

test('a failed run tells why in its events, and the document is read again', async () => {
  const panel = await openPanel('L3', 'scope');
  void panel.start({ mode: 'update' });
  await pass(5000);
  // `error` is for something the person asked for that failed to happen; a run that fails by
  // itself leaves it null.
  expect(panel.seen()).toMatchObject({ status: 'failed', error: null });
  expect(panel.seen().events.at(-2)?.payload).toMatchObject({ stage: 'error', message: expect.any(String) });
  expect(panel.onRewritten).toHaveBeenCalledTimes(1);
});
