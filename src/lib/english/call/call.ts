import type { SpeakingEvent, SpeakingScores } from './transport';

/** What is known of a call. */
export interface Call {
  /** `ending`: the server is scoring it. `failed`: it could not begin, or broke off. */
  phase: 'calling' | 'ending' | 'ended' | 'failed';
  /** Who is to speak. */
  turn: 'connecting' | 'thinking' | 'speaking' | 'user_turn';
  /** The last things that were said, the newest at the end. */
  lines: readonly Line[];
  lastId: number;
  /** What the tutor is saying. */
  reply: string;
  /** Tasks that are done, by their place among the card's. */
  done: readonly number[];
  /** A task that was done with the words that come next. */
  doneNow?: number;
  scores: SpeakingScores | null;
  hasBegun: boolean;
  sessionId?: number;
  /** Why it failed. */
  failure?: string;
}

export interface Line {
  id: number;
  role: 'user' | 'ai';
  text: string;
  /** The task that was done with it. */
  tag?: number;
}

export type CallNews =
  | SpeakingEvent
  | { type: 'interrupted' }
  /** The learner wants to know how it went. */
  | { type: 'hung_up' }
  /** It was ended without waiting for the scores. */
  | { type: 'cut' }
  | { type: 'failed'; code: string };

const mostLines = 12;

export const newCall: Call = {
  phase: 'calling',
  turn: 'connecting',
  lines: [],
  lastId: 0,
  reply: '',
  done: [],
  scores: null,
  hasBegun: false,
};

export const isRunning = ({ phase }: Call) => phase === 'calling' || phase === 'ending';

/** The call after something has happened. */
export function nextCall(call: Call, news: CallNews): Call {
  if (!isRunning(call)) return call;
  switch (news.type) {
    case 'session_started':
      return { ...call, hasBegun: true, sessionId: news.session_id ?? call.sessionId, turn: 'connecting' };
    case 'user_done':
      return { ...say(call, 'user', news.text), turn: 'thinking' };
    case 'ai_partial':
      return { ...call, turn: 'speaking', reply: call.reply + news.text };
    case 'ai_done':
      return { ...say(call, 'ai', news.text), reply: '', turn: 'user_turn' };
    case 'task_point_done':
      return { ...call, done: [...new Set([...call.done, news.index])], doneNow: news.index };
    case 'assessment':
      return { ...call, scores: news.scores };
    case 'context_refreshed':
      return { ...call, reply: '' };
    case 'session_ended':
      return { ...call, phase: 'ended', scores: call.scores ?? news.scores };
    case 'error':
      return ['upstream_unavailable', 'start_required'].includes(news.code) ? fail(call, news.code) : call;
    case 'interrupted':
      return { ...call, reply: '', turn: 'user_turn' };
    case 'hung_up':
      return { ...call, phase: 'ending' };
    case 'cut':
      return { ...call, phase: 'ended' };
    case 'failed':
      return fail(call, news.code);
    default:
      return call;
  }
}

const fail = (call: Call, failure: string): Call => ({ ...call, phase: 'failed', reply: '', failure });

/** Words of the same speaker go on in the same line. */
function say(call: Call, role: Line['role'], words: string): Call {
  const text = words.trim();
  if (!text) return call;
  const { doneNow: tag, ...rest } = call;
  const last = call.lines.at(-1);
  const lastId = call.lastId + 1;
  if (last?.role !== role) {
    return { ...rest, lastId, lines: [...call.lines, { id: lastId, role, text, tag }].slice(-mostLines) };
  }
  const joined = { ...last, text: `${last.text} ${text}`, tag: last.tag ?? tag };
  return { ...rest, lastId, lines: [...call.lines.slice(0, -1), joined] };
}

/** All that is known of the scores in one number from 0 to 100. */
export function overallScore(scores: SpeakingScores): number {
  const known = Object.values(scores).filter((score) => score !== undefined);
  if (known.length === 0) return 0;
  return Math.round((known.reduce((sum, score) => sum + score, 0) / known.length / 5) * 100);
}
