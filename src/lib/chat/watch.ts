import { t } from '@/i18n';

import { giveUp, refuseReply, withTask, type ConversationState, type PendingReply } from './conversation';
import { silenceMs, type Turn } from './turn';

const mostResumes = 5;
export const replyWaitMs = 10_000;
const mostRetries = 2;

/** Looks after what should have been heard by now. To be called about every second while anything runs. */
export function tick(state: ConversationState, now: number, isConnected: boolean): ConversationState {
  const { turn, reply } = state;
  const watched = turn?.isWatched && now >= turn.checkAt ? checkTurn(state, turn, now, isConnected) : state;
  return reply && now >= reply.dueAt ? checkReply(watched, reply, now) : watched;
}

function checkTurn(state: ConversationState, turn: Turn, now: number, isConnected: boolean) {
  const waiting = { ...state, turn: { ...turn, checkAt: now + silenceMs } };
  const waitsForPerson = state.mount !== null || turn.askUser?.resolved === false;
  if (waitsForPerson) return waiting;
  if (!turn.id) return giveUp(state, turn, now);
  if (!isConnected) return waiting;

  const resumes = turn.resumes + 1;
  const resumed = withTask(
    { ...waiting, turn: { ...waiting.turn, resumes } },
    { type: 'resume', turnId: turn.id },
  );
  return resumes < mostResumes ? resumed : giveUp(resumed, turn, now);
}

function checkReply(state: ConversationState, reply: PendingReply, now: number): ConversationState {
  const { command, retries } = reply;
  if (retries >= mostRetries) return refuseReply(state, t('chat.reply_no_response'));
  const next = { command, retries: retries + 1, dueAt: now + replyWaitMs };
  return withTask({ ...state, reply: next }, { type: 'reconnect' }, { type: 'send', command });
}
