import { ChatConnection, type ChatListener, type StartTurnCommand } from '@/lib/chat';
import { serverNow } from '@/lib/http';
import { onUserChange } from '@/lib/session';
import { createStore } from '@/lib/store';

import { failedJob, hearJob, idle, isActive, type JobKind, type JobState } from './job';

/** So long a start waits to know which records there were before. */
const patienceMs = 3000;
/** So long the line must have held after a cancel. By then a dead one is noticed, and the next one brings it. */
const farewellMs = 90_000;

type Start = Omit<StartTurnCommand, 'type' | 'capability' | 'session_id'>;

/** What ends the connections that bring a cancel to the server although their screens have closed. */
const farewells = new Set<() => void>();
onUserChange(() => farewells.forEach((end) => end()));

/**
 * Runs one job at a time over a connection of its own: its events may name no conversation, and on the chat's they
 * could be taken for a new one's. A job goes on when its screen closes.
 */
export function createJob(kind: JobKind) {
  const state = createStore(idle);
  const connection = new ChatConnection();
  let command: StartTurnCommand | null = null;
  let turnId = '';
  /** The records before each command that was sent; null where they are not known. */
  const known = new Map<object, Set<string> | null>();
  let search = Promise.resolve();
  /** By the server's clock; 0 where there was nothing to stop. */
  let cancelledAt = 0;
  let farewell: ReturnType<typeof setTimeout> | undefined;

  const change = (next: JobState) => state.set(next);
  const fail = (code: string) => isActive(state.get()) && change(failedJob(state.get(), code));

  const listener: ChatListener = {
    onEvent(event, answers) {
      if (!turnId && event.turn_id && answers === command) turnId = event.turn_id;
      const isOwn = event.turn_id ? event.turn_id === turnId : event.type === 'protocol_error';
      if (isOwn) change(hearJob(state.get(), event, kind));
    },
    onSent: () => undefined,
    onLost: (lost) => {
      search = findLost(lost);
    },
    onCaughtUp: () => farewell && leaveLater(),
    onReset: () => undefined,
  };

  function leave() {
    clearTimeout(farewell);
    farewell = undefined;
    farewells.delete(leave);
    connection.resetChat();
  }

  function leaveLater() {
    farewells.add(leave);
    clearTimeout(farewell);
    farewell = setTimeout(() => (connection.isOpen ? leave() : leaveLater()), farewellMs);
  }

  /** The line broke before the server had answered. Sending it again could make two. */
  async function findLost(lost: object) {
    const before = known.get(lost);
    const records = before && (await kind.latest().catch(() => null));
    const isWanted = lost === command && isActive(state.get());
    // What came after the cancel was ordered elsewhere. The server tells whole seconds.
    const mayBeIt = (createdAt = 0) => isWanted || createdAt * 1000 < cancelledAt + 2000;
    const made = records?.find(({ id, created_at }) => !before?.has(id) && mayBeIt(created_at));
    const turn = made?.status === 'generating' ? made.turn_id : '';
    if (!isWanted) {
      if (turn) connection.cancelTurn(turn);
    } else if (!made) fail('ws_unavailable');
    else if (turn) follow(turn);
    else if (made.status === 'failed') fail(made.error);
    else change({ ...state.get(), phase: 'ready', recordId: made.id, recordStatus: made.status });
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
      change({ ...idle, phase: 'starting' });
      const isWanted = () => command === own && isActive(state.get());

      let patience: ReturnType<typeof setTimeout> | undefined;
      const before = Promise.race([
        kind.latest().then(
          (records) => new Set(records.map(({ id }) => id)),
          () => null,
        ),
        new Promise<null>((resolve) => (patience = setTimeout(resolve, patienceMs, null))),
      ]).finally(() => clearTimeout(patience));

      connection.addListener(listener);
      try {
        await connection.connect();
      } catch {
        if (isWanted()) fail('ws_unavailable');
        return;
      }
      const records = await before;
      // What is made now must not be taken for what was lost earlier.
      await search;
      if (!isWanted()) return;
      known.set(own, records);
      connection.sendMessage(own);
    },
    /** Follows what the server makes already, as soon as there is a line. */
    async attach(id: string) {
      command = null;
      turnId = id;
      change({ ...idle, phase: 'running', stage: 'resuming' });
      connection.addListener(listener);
      await connection.reconnect();
      if (turnId === id && isActive(state.get())) follow(id);
    },
    /** Final, also where the turn is not known yet. */
    cancel() {
      if (!isActive(state.get())) return;
      if (turnId) connection.cancelTurn(turnId);
      else if (command) connection.cancelTurn(command);
      if (turnId || (command && known.has(command))) cancelledAt = serverNow();
      fail('cancelled');
    },
    reset: () => change(idle),
    /** Leaves the job to the server. What was cancelled is still told to it. */
    close: () => (cancelledAt ? leaveLater() : leave()),
  };
}
