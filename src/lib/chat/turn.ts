import { extractAskUserPayload } from './askUser';
import { silence, speak, TurnContentAccumulator, type Speech } from './content';
import { extractStreamingQuizQuestions } from './toolResults';
import type { TurnStart } from './turnBook';
import type { AskUserCard, QuizQuestion, StreamEvent } from './types';

export type AssistantStatus =
  'thinking' | 'answer' | 'explore' | 'quiz' | 'tool' | 'reflect' | 'plan' | 'draft';

/** One run of the tutor, as far as it was heard. */
export interface Turn {
  /** Empty until its first event. */
  id: string;
  /** What was asked; missing on a turn that ran already when the conversation was opened. */
  command?: TurnStart;
  capability: string;
  /** The message that the answer hangs under. */
  parentId: number | null;
  /** False while its command waits for the line, or for word of what was asked before. */
  isSent: boolean;
  resumes: number;
  /** By this device's clock, in milliseconds. */
  heardAt: number;
  /** When to look after it, unless something is heard before. */
  checkAt: number;

  taken: Taken;
  content: TurnContentAccumulator;
  /** The answer without the model's thoughts. */
  speech: Speech;
  /** Its events, without the oldest pieces of text where there are very many. */
  events: readonly StreamEvent[];
  status: AssistantStatus;
  quiz?: QuizQuestion[];
  askUser?: AskUserCard;
  /** What the tools returned. */
  results: readonly StreamEvent[];
  /** By the server's clock, in seconds. */
  firstTime?: number;
  lastTime?: number;
}

/** So long a silence means that something is wrong. */
export const silenceMs = 180_000;

export const newTurn = (now: number, start: Partial<Turn>): Turn => ({
  id: '',
  capability: '',
  parentId: null,
  isSent: true,
  resumes: 0,
  heardAt: now,
  checkAt: now + silenceMs,
  taken: { last: -1, missing: [] },
  content: new TurnContentAccumulator(),
  speech: silence,
  events: [],
  status: 'thinking',
  results: [],
  ...start,
});

/** The turn after one more event. One that was taken before changes nothing. */
export function hear(turn: Turn, event: StreamEvent, now: number): Turn {
  const taken = event.seq === undefined ? turn.taken : take(turn.taken, event.seq);
  if (!taken) return turn;

  const { type, timestamp } = event;
  const events = type.startsWith('session') ? turn.events : trimmed([...turn.events, event]);
  const content = type === 'done' ? turn.content.appendTail(event.content) : turn.content.push(event);
  const hasGrown = content !== turn.content;
  return {
    ...turn,
    id: event.turn_id ?? turn.id,
    heardAt: now,
    checkAt: now + silenceMs,
    taken,
    events,
    content,
    speech: hasGrown ? speak(turn.speech, content) : turn.speech,
    status: statusOf(event) ?? turn.status,
    quiz: isQuizQuestion(event) ? extractStreamingQuizQuestions(events) : turn.quiz,
    askUser: type === 'tool_result' || type === 'progress' ? extractAskUserPayload(events) : turn.askUser,
    results: type === 'tool_result' ? [...turn.results, event] : turn.results,
    firstTime: timestamp ? Math.min(timestamp, turn.firstTime ?? timestamp) : turn.firstTime,
    lastTime: timestamp ? Math.max(timestamp, turn.lastTime ?? timestamp) : turn.lastTime,
  };
}

const keptEvents = 300;

const isQuizQuestion = ({ metadata }: StreamEvent) => metadata.call_kind === 'quiz_question_emitted';
const isOnlyText = (event: StreamEvent) =>
  (event.type === 'content' || event.type === 'thinking') && !isQuizQuestion(event);

/** Beyond the limit pieces of text go, since the answer has them. Files and questions stay. */
function trimmed(events: readonly StreamEvent[]): readonly StreamEvent[] {
  const oldest = events.length > keptEvents ? events.findIndex(isOnlyText) : -1;
  return oldest < 0 ? events : events.filter((_, index) => index !== oldest);
}

/** Which numbers were taken: all up to the last but the missing stretches, whose events may still come. */
interface Taken {
  last: number;
  missing: readonly (readonly [from: number, to: number])[];
}

function take({ last, missing }: Taken, seq: number): Taken | undefined {
  if (seq === last + 1) return { last: seq, missing };
  if (seq > last) return { last: seq, missing: [...missing, [last + 1, seq - 1]] };
  if (!missing.some(([from, to]) => from <= seq && seq <= to)) return undefined;
  const left = missing.flatMap(([from, to]): [number, number][] => {
    if (seq < from || seq > to) return [[from, to]];
    const pieces: [number, number][] = [
      [from, seq - 1],
      [seq + 1, to],
    ];
    return pieces.filter(([start, end]) => start <= end);
  });
  return { last, missing: left };
}

/** What the tutor does now, by the newest event that tells. */
export function detectAssistantStatus(events: readonly StreamEvent[]): AssistantStatus {
  for (const event of [...events].reverse()) {
    const status = statusOf(event);
    if (status) return status;
  }
  return 'thinking';
}

const stages: Readonly<Record<string, AssistantStatus>> = { exploring: 'explore', quizzing: 'quiz' };

function statusOf({ type, stage = '', metadata }: StreamEvent): AssistantStatus | undefined {
  if (type === 'tool_call') return stages[stage] ?? 'tool';
  switch (metadata.call_kind) {
    case 'agent_loop_round':
      return type === 'content' ? 'answer' : 'explore';
    case 'quiz_question_emitted':
      return 'quiz';
    case 'tool_result_reflection':
      return 'reflect';
    case 'llm_planning':
      return 'plan';
    case 'llm_final_response':
      if (type !== 'content') return undefined;
      return stage === 'exploring' ? 'explore' : stage === 'reasoning' ? 'draft' : 'answer';
    case 'llm_reasoning':
      return type === 'thinking' ? (stages[stage] ?? 'thinking') : undefined;
  }
  return undefined;
}

/** How long the turn has taken, such as "42s". The two clocks may differ, so each measures only its own share. */
export function elapsedLabel({ firstTime, lastTime, heardAt }: Turn, now: number): string {
  if (firstTime === undefined || lastTime === undefined) return '';
  return durationText(Math.max(0, lastTime - firstTime + (now - heardAt) / 1000));
}

export function durationText(duration: number): string {
  const seconds = Math.round(duration);
  const [hours, minutes, rest] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
  if (hours) return `${hours}h ${minutes}m`;
  if (!minutes) return `${rest}s`;
  return rest ? `${minutes}m ${rest}s` : `${minutes}m`;
}
