import { t } from '@/i18n';
import { RequestError } from '@/lib/http';

import {
  giveUp,
  loadAgain,
  look,
  refuseReply,
  withTask,
  type ConversationState,
  type PendingReply,
} from './conversation';
import { silenceMs, type Turn } from './turn';

const mostResumes = 5;
export const replyWaitMs = 10_000;
export const mostSends = 3;
const signWaitMs = 2000;
/** A conversation that was read so short a time ago needs no other look: line and app often come back together. */
const freshMs = 3000;

/** Looks after what should have been heard by now. To be called about every second while anything runs. */
export function tick(state: ConversationState, now: number, isConnected: boolean): ConversationState {
  const { turn, reply } = state;
  const watched = turn && now >= turn.checkAt ? checkTurn(state, turn, now, isConnected) : state;
  return reply && watched.reply ? checkReply(watched, reply, now, isConnected) : watched;
}

function checkTurn(state: ConversationState, turn: Turn, now: number, isConnected: boolean) {
  const waiting = { ...state, turn: { ...turn, checkAt: now + silenceMs } };
  const waitsForPerson = state.mount !== null || turn.askUser?.resolved === false;
  if (waitsForPerson || !isConnected) return waiting;
  if (!turn.id && turn.command) {
    const unsettled = state.unsettled ?? { command: turn.command };
    return look({ ...waiting, unsettled: { ...unsettled, isLost: true } });
  }

  const resumes = turn.resumes + 1;
  const resumed = withTask(
    { ...waiting, turn: { ...waiting.turn, resumes } },
    { type: 'resume', turnId: turn.id },
  );
  return resumes < mostResumes ? look(resumed) : giveUp(resumed, turn, now);
}

function checkReply(state: ConversationState, reply: PendingReply, now: number, isConnected: boolean) {
  const { command, sends, dueAt, endsAt } = reply;
  if (now >= endsAt) return refuseReply(state, t('chat.reply_no_response'));
  if (now < dueAt || sends >= mostSends) return state;
  const next = {
    ...state,
    reply: { ...reply, dueAt: now + replyWaitMs, sends: sends + Number(isConnected) },
  };
  return withTask(next, { type: 'reconnect' }, { type: 'send', command });
}

/** The line is back, and all that was missed has been heard. */
export function catchUp(state: ConversationState, now: number): ConversationState {
  const { reply, loadError } = state;
  // Had the reply arrived, its card would show the answers in a moment.
  const again = reply && {
    ...reply,
    dueAt: now + signWaitMs,
    endsAt: Math.max(reply.endsAt, now + replyWaitMs),
  };
  const next = { ...state, reply: again };
  if (loadError instanceof RequestError && loadError.status === 0) return loadAgain(next);
  return comeBack(next, now);
}

/** The line, the app or the screen is back. Meanwhile the person may have gone on with another device. */
export function comeBack(state: ConversationState, now: number): ConversationState {
  const { isLoaded, sessionId, turn, unsettled, readAt } = state;
  const isAtRest = isLoaded && sessionId !== null && turn === null;
  return unsettled?.isLost || (isAtRest && now - readAt > freshMs) ? look(state) : state;
}
