import { ChatConnection, type ChatListener, type StartTurnCommand } from '@/lib/chat';
import { createStore } from '@/lib/store';

import { failedJob, hearJob, idle, isActive, type JobKind, type JobState } from './job';

/** So long a start waits to know which records there were before. */
const patienceMs = 3000;
/** So long a job that was cancelled at once may take to get a turn that can be stopped. */
const lastCallMs = 60_000;

type Start = Omit<StartTurnCommand, 'type' | 'capability' | 'session_id'>;

/**
 * Runs one job at a time over a connection of its own: its events may name no conversation, and on the chat's they
 * could be taken for a new one's. A job goes on when its screen closes.
 */
export function createJob(kind: JobKind) {
  const state = createStore(idle);
  const connection = new ChatConnection();
  let command: StartTurnCommand | null = null;
  let turnId = '';
  /** The records before the job; null where they are not known. */
  let known: Set<string> | null = null;
  /** The command has left, and its turn shall be stopped once it is known. */
  let isStopping = false;
  let lastCall: ReturnType<typeof setTimeout> | undefined;

  const change = (next: JobState) => state.set(next);
  const fail = (code: string) => isActive(state.get()) && change(failedJob(state.get(), code));

  const listener: ChatListener = {
    onEvent(event, answers) {
      if (isStopping && answers === command) return endStopping();
      if (!turnId && event.turn_id && answers === command) turnId = event.turn_id;
      const isOwn = event.turn_id ? event.turn_id === turnId : event.type === 'protocol_error';
      if (isOwn) change(hearJob(state.get(), event, kind));
    },
    onSent: () => undefined,
    onLost: (lost) => {
      if (lost !== command) return;
      if (isStopping) endStopping();
      else void findLost();
    },
    onCaughtUp: () => undefined,
    onReset: () => undefined,
  };

  function endStopping() {
    isStopping = false;
    clearTimeout(lastCall);
    connection.resetChat();
  }

  async function open(isWanted: () => boolean): Promise<boolean> {
    connection.addListener(listener);
    try {
      await connection.connect();
    } catch {
      if (isWanted()) fail('ws_unavailable');
      return false;
    }
    return isWanted() && isActive(state.get());
  }

  /** The line broke before the server had answered. Sending it again could make two. */
  async function findLost() {
    const asked = command;
    const records = known && (await kind.latest().catch(() => null));
    if (asked !== command || !isActive(state.get())) return;
    const made = records?.find(({ id }) => !known?.has(id));
    if (!made) return fail('ws_unavailable');
    if (made.status === 'generating' && made.turn_id) return follow(made.turn_id);
    if (made.status === 'failed') return fail(made.error);
    change({ ...state.get(), phase: 'ready', recordId: made.id, recordStatus: made.status });
  }

  function follow(id: string) {
    turnId = id;
    connection.sendMessage({ type: 'subscribe_turn', turn_id: id, after_seq: 0 });
  }

  return {
    state,
    async start(asked: Start) {
      const own: StartTurnCommand = {
        type: 'start_turn',
        capability: kind.capability,
        session_id: null,
        ...asked,
      };
      command = own;
      turnId = '';
      isStopping = false;
      change({ ...idle, phase: 'starting' });
      let patience: ReturnType<typeof setTimeout> | undefined;
      const before = Promise.race([
        kind.latest().then(
          (records) => new Set(records.map(({ id }) => id)),
          () => null,
        ),
        new Promise<null>((resolve) => (patience = setTimeout(resolve, patienceMs, null))),
      ]).finally(() => clearTimeout(patience));
      const [isOpen, records] = await Promise.all([open(() => command === own), before]);
      if (!isOpen || command !== own || !isActive(state.get())) return;
      known = records;
      connection.sendMessage(own);
    },
    /** Follows what the server makes already. */
    async attach(id: string) {
      command = null;
      turnId = id;
      change({ ...idle, phase: 'running', stage: 'resuming' });
      if (await open(() => turnId === id)) follow(id);
    },
    /** Final, also where the turn is not known yet. */
    cancel() {
      if (!isActive(state.get())) return;
      if (turnId) connection.cancelTurn(turnId);
      else if (command) {
        connection.cancelTurn(command);
        isStopping = connection.isOpen;
      }
      fail('cancelled');
    },
    reset: () => change(idle),
    /** Leaves the job to the server. */
    close() {
      if (!isStopping) return connection.resetChat();
      lastCall = setTimeout(endStopping, lastCallMs);
    },
  };
}
