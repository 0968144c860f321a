import AsyncStorage from '@react-native-async-storage/async-storage';

import { follow } from '@/lib/follow';
import { RequestError } from '@/lib/http';
import { createStore } from '@/lib/store';

import * as client from './client';
import type { DocumentLayer, MemoryRun, MemoryRunEvent, RunOptions } from './client';

type RunStatus = 'idle' | 'running' | 'completed' | 'failed' | 'cancelled';

interface RunState {
  status: RunStatus;
  /** What the server did, from the beginning of the run on. */
  events: readonly MemoryRunEvent[];
  /** Null until the server has told of it. */
  run: MemoryRun | null;
  /** Why something that the person asked for did not happen. */
  error: unknown;
  /** What the person asked for while the server has not answered. */
  wish: 'cancel' | 'undo' | null;
}

const idle: RunState = { status: 'idle', events: [], run: null, error: null, wish: null };

/** Only these ends are known; anything else goes on. */
const ends: ReadonlyMap<unknown, RunStatus> = new Map([
  ['done', 'completed'],
  ['error', 'failed'],
  ['cancelled', 'cancelled'],
]);

const pollMs = 1000;

/** The starts without an answer so far, by the names under which the device keeps their runs. */
const starting = new Map<string, Promise<unknown>>();

/**
 * The run that rewrites one document of the memory. It goes on while nobody watches, and the device keeps its id for
 * the next visit. `onRewritten` is called whenever the document may have become another.
 */
export function createDocumentRun(layer: DocumentLayer, key: string, onRewritten: () => void) {
  const storageKey = `qv:memory:active-run:${layer}:${key}`;
  const state = createStore(idle);
  const unknownToServer = new Set<string>();
  let watching = new AbortController();
  let watchedId: string | null = null;

  const change = (changes: Partial<RunState>) => state.set({ ...state.get(), ...changes });
  const keepId = (id: string) => AsyncStorage.setItem(storageKey, id).catch(() => undefined);
  const forgetId = () => AsyncStorage.removeItem(storageKey).catch(() => undefined);

  /** Stops watching. Answers that are still to come change nothing on the screen any more. */
  const leave = () => watching.abort();

  function watchAnew(): AbortSignal {
    leave();
    watching = new AbortController();
    watchedId = null;
    return watching.signal;
  }

  async function findOnServer(): Promise<MemoryRun | undefined> {
    const runs = await client.listActiveRuns(layer, key);
    return runs.find(({ id, status }) => !ends.has(status) && !unknownToServer.has(id));
  }

  /** Shows the run that is under way, or that ended since the last visit. */
  async function open() {
    const signal = watchAnew();
    const start = starting.get(storageKey);
    state.set({ ...idle, status: start ? 'running' : 'idle' });
    await start;
    let id = await AsyncStorage.getItem(storageKey).catch(() => null);
    if (!id) {
      id = (await findOnServer().catch(() => undefined))?.id ?? null;
      if (id) await keepId(id);
    }
    if (signal.aborted) return;
    if (id) await watch(id, signal);
    else change(idle);
  }

  async function start(options: RunOptions) {
    const { status, wish } = state.get();
    if (status === 'running' || wish) return;
    const signal = watchAnew();
    state.set({ ...idle, status: 'running' });

    const answer = begin(options);
    starting.set(storageKey, answer);
    const { run, error } = await answer;
    starting.delete(storageKey);
    if (run) {
      change({ run });
      await watch(run.id, signal);
    } else if (!signal.aborted) {
      change({ status: 'failed', error, wish: null });
    }
  }

  /** A start without an answer may have begun a run all the same: the server's list tells, before and after another. */
  async function begin(options: RunOptions): Promise<{ run?: MemoryRun; error?: unknown }> {
    let run: MemoryRun | undefined;
    let error: unknown;
    try {
      run = (await findOnServer()) ?? (await client.startMemoryRun(layer, key, options));
    } catch (failure) {
      error = failure;
      run = await findOnServer().catch(() => undefined);
    }
    if (run?.id) {
      await keepId(run.id);
      return { run };
    }
    onRewritten();
    return { error };
  }

  async function watch(id: string, signal: AbortSignal) {
    // Asked for before the run had an id, maybe by someone who has left since then.
    if (state.get().wish === 'cancel') void cancelRun(id, signal);
    if (signal.aborted) return;
    watchedId = id;
    let since = 0;
    await follow({
      signal,
      read: () => Promise.all([state.get().run ?? client.getRunStatus(id), client.pollRunEvents(id, since)]),
      next: ([run, polled]) => {
        const events = polled.events.filter(({ seq }) => seq >= since);
        since = events.reduce((next, { seq }) => Math.max(next, seq + 1), since);
        change({ run, status: 'running' });
        if (events.length > 0) change({ events: [...state.get().events, ...events] });

        const last = events.find(({ payload }) => payload.stage === 'run_ended');
        const end = last
          ? (ends.get(last.payload.status) ?? 'failed')
          : ends.get(polled.status || run.status);
        if (!end) return pollMs;
        settle(end);
        return null;
      },
      retry: (error) => {
        if (!(error instanceof RequestError) || ![403, 404].includes(error.status)) return pollMs;
        unknownToServer.add(id);
        onRewritten();
        void forgetId().then(() => (signal.aborted ? undefined : open()));
        return null;
      },
    });
  }

  function settle(status: RunStatus) {
    watchAnew();
    change({ status, error: null, wish: null });
    void forgetId();
    onRewritten();
  }

  async function cancel() {
    const { status, wish } = state.get();
    if (status !== 'running' || wish) return;
    change({ wish: 'cancel', error: null });
    if (watchedId) await cancelRun(watchedId, watching.signal);
  }

  async function cancelRun(id: string, signal: AbortSignal) {
    try {
      await client.cancelRun(id);
      if (!signal.aborted) settle('cancelled');
    } catch (error) {
      if (!signal.aborted) change({ error, wish: null });
    }
  }

  async function undo() {
    const { status, run, wish } = state.get();
    if (status === 'running' || !run || wish) return;
    const { signal } = watching;
    change({ wish: 'undo', error: null });
    try {
      const { undo_count = run.undo_count, event } = await client.undoRun(run.id);
      const { events } = state.get();
      const isNew = event && events.every(({ seq }) => seq !== event.seq);
      if (!signal.aborted) {
        change({
          status: 'idle',
          run: { ...run, undo_count },
          events: isNew ? [...events, event] : events,
          wish: null,
        });
      }
    } catch (error) {
      if (!signal.aborted) change({ error, wish: null });
    }
    onRewritten();
  }

  /** Forgets the run, which goes on at the server. */
  function clear() {
    watchAnew();
    state.set(idle);
    void forgetId();
  }

  return { state, open, leave, start, cancel, undo, clear };
}
