import { text } from '@/lib/http';

import type { StreamEvent } from './types';

const callOf = ({ metadata }: StreamEvent): string => text(metadata.call_id);

/** Whether the event brings a piece of the answer. What models write on their way to it is not for the person. */
export function shouldAppendEventContent({ type, metadata }: StreamEvent): boolean {
  const { call_id, call_kind } = metadata;
  return (
    type === 'content' && (!call_id || call_kind === 'llm_final_response' || call_kind === 'agent_loop_round')
  );
}

/** Whether the event withdraws all that one call of the model has said, and will say. */
export const isRetractionMarker = ({ metadata }: StreamEvent): boolean =>
  metadata.trace_kind === 'call_status' &&
  metadata.call_state === 'complete' &&
  metadata.answer_visible === false;

const collectRetractedCallIds = (events: readonly StreamEvent[]): Set<string> =>
  new Set(events.filter(isRetractionMarker).map(callOf).filter(Boolean));

/** The answer of a whole list of events, in their order. */
export function recomputeAnswerContent(events: readonly StreamEvent[]): string {
  const retracted = collectRetractedCallIds(events);
  return events
    .filter((event) => shouldAppendEventContent(event) && !retracted.has(callOf(event)))
    .map(({ content }) => content)
    .join('');
}

interface Piece {
  call: string;
  content: string;
  seq: number;
  before: Piece | null;
}

interface Written {
  text: string;
  /** What the last step put at its end, where it did nothing else. */
  appended?: string;
  /** What each call of the model said, by when it began. */
  calls: readonly { id: string; text: string }[];
  withdrawn: readonly string[];
  tail: string;
  /** All that came, from the last back to the first. */
  last: Piece | null;
}

/**
 * The answer as it grows. What one call of the model says stays together, where its first piece stood, and a piece
 * that comes late goes where its number says. Each step gives a new answer and leaves the old one as it was; it
 * costs the same however long the answer is, unless something came late or was withdrawn.
 */
export class TurnContentAccumulator {
  constructor(
    private readonly written: Written = { text: '', calls: [], withdrawn: [], tail: '', last: null },
  ) {}

  get text(): string {
    return this.written.text;
  }

  get appended(): string | undefined {
    return this.written.appended;
  }

  push(event: StreamEvent): TurnContentAccumulator {
    const { last, withdrawn } = this.written;
    const call = callOf(event);
    if (isRetractionMarker(event)) return call ? this.rewritten({ withdrawn: [...withdrawn, call] }) : this;
    if (!shouldAppendEventContent(event)) return this;

    const highest = last?.seq ?? 0;
    const piece = { call, content: event.content, seq: event.seq ?? highest, before: last };
    return piece.seq < highest ? this.inOrder(piece) : this.add(piece);
  }

  appendTail(more: string): TurnContentAccumulator {
    const { text, tail } = this.written;
    const grown = { text: text + more, appended: more, tail: tail + more };
    return new TurnContentAccumulator({ ...this.written, ...grown });
  }

  private add(last: Piece): TurnContentAccumulator {
    const { text, calls, withdrawn, tail } = this.written;
    const known = calls.find(({ id }) => id === last.call);
    const call = { id: last.call, text: (known?.text ?? '') + last.content };
    const grown = known ? calls.map((one) => (one === known ? call : one)) : [...calls, call];

    const atTheEnd = grown.at(-1) === call && !tail && !withdrawn.includes(call.id);
    if (!atTheEnd) return this.rewritten({ calls: grown, last });
    const { content: appended } = last;
    return new TurnContentAccumulator({
      ...this.written,
      text: text + appended,
      appended,
      calls: grown,
      last,
    });
  }

  private rewritten(changes: Partial<Written>): TurnContentAccumulator {
    const written = { ...this.written, ...changes };
    const shown = written.calls.filter(({ id }) => !written.withdrawn.includes(id));
    const text = shown.map((call) => call.text).join('') + written.tail;
    return new TurnContentAccumulator({ ...written, text, appended: undefined });
  }

  private inOrder(late: Piece): TurnContentAccumulator {
    const pieces: Piece[] = [];
    for (let piece: Piece | null = late; piece; piece = piece.before) pieces.push(piece);
    pieces.reverse().sort((one, other) => one.seq - other.seq);
    return pieces.reduce(
      (answer, piece) => answer.add({ ...piece, before: answer.written.last }),
      this.rewritten({ calls: [], last: null }),
    );
  }
}

export interface ThinkingSegment {
  kind: 'text' | 'think';
  content: string;
  /** Of a thought: whether its end has come. */
  closed?: boolean;
}

const thinkTag = /<\s*think(ing)?\b/i;
const longestTag = 12;

/** Tells the model's private reasoning from what it says. Tags shown inside code mean nothing. */
export function parseModelThinkingSegments(source: string): ThinkingSegment[] {
  if (!thinkTag.test(source)) return source ? [{ kind: 'text', content: source }] : [];

  const fences: string[] = [];
  const masked = source.replace(/```[\s\S]*?```/g, (fence) => `\0FENCED_${fences.push(fence) - 1}\0`);
  const restored = (part: string) => part.replace(/\0FENCED_(\d+)\0/g, (_, index) => fences[index] ?? '');

  const segments: ThinkingSegment[] = [];
  const say = (part: string) => part && segments.push({ kind: 'text', content: restored(part) });
  let rest = masked;
  for (;;) {
    const opening = /`?<\s*(think(?:ing)?)\b[^>]*>`?/i.exec(rest);
    if (!opening) break;
    say(rest.slice(0, opening.index));
    rest = rest.slice(opening.index + opening[0].length);

    const closing = new RegExp(`\`?<\\s*/\\s*${opening[1]}\\s*>\`?`, 'i').exec(rest);
    const thought = closing ? rest.slice(0, closing.index) : rest;
    segments.push({ kind: 'think', content: restored(thought).trim(), closed: closing !== null });
    rest = closing ? rest.slice(closing.index + closing[0].length) : '';
  }
  say(rest);
  return segments;
}

/** What the model says, without what it thinks. */
export const spokenText = (source: string): string => said(parseModelThinkingSegments(source));

const said = (segments: readonly ThinkingSegment[]): string =>
  segments.map(({ kind, content }) => (kind === 'text' ? content : '')).join('');

/** What the model has said so far, while it may still be thinking. */
export interface Speech {
  text: string;
  /** The last few characters that came: a tag may begin there. */
  end: string;
  /** What was said up to the end of the last finished thought, and where in the answer that was. */
  settled: string;
  settledAt: number;
  mayThink: boolean;
}

export const silence: Speech = { text: '', end: '', settled: '', settledAt: 0, mayThink: false };

/** Follows an answer that grows: only what is new is read, unless a thought is open or the answer was rewritten. */
export function speak(before: Speech, answer: Pick<TurnContentAccumulator, 'text' | 'appended'>): Speech {
  const { text: source, appended } = answer;
  const seam = before.end + appended;
  const end = seam.slice(-longestTag);
  if (appended !== undefined && !before.mayThink && !thinkTag.test(seam)) {
    return { ...before, text: before.text + appended, end };
  }

  const { settled, settledAt } = appended === undefined ? silence : before;
  const segments = parseModelThinkingSegments(source.slice(settledAt));
  const text = settled + said(segments);
  const last = segments.at(-1);
  const since = last?.kind === 'text' ? last.content.length : 0;
  const hasSettled = segments.findLast(({ kind }) => kind === 'think')?.closed === true;
  if (!hasSettled) return { text, end, settled, settledAt, mayThink: thinkTag.test(source.slice(settledAt)) };
  return {
    text,
    end,
    settled: text.slice(0, text.length - since),
    settledAt: source.length - since,
    mayThink: false,
  };
}

/** Amounts of money, code, formulas that are whole, and escaped characters. */
const closed =
  /\$\d[\d.,]*(?=\s*(?:[a-z]{2}|[，。；：、\u4e00-\u9fff]))|`[^`]*`|\$\$|\$[^$`]+\$|\\\(.*?\\\)|\\[^(]/gi;
const longestWait = 150;

/** An answer on its way, without the inline formula that is only half there. Dollars that nothing closes stay. */
export function withoutOpenFormula(source: string): string {
  const lineStart = source.lastIndexOf('\n') + 1;
  const open = source
    .slice(lineStart)
    .replace(closed, (found) => ' '.repeat(found.length))
    .search(/[$\\]/);
  const end = lineStart + open;
  return open < 0 || source.length - end > longestWait ? source : source.slice(0, end);
}

const handoff =
  /(^|\n)[ \t]*(?:```(?:json)?[ \t]*\n)?[ \t]*\{[^{}]*"target"[ \t]*:[ \t]*"(?:immersive_reading|mastery_path|question_bank|notebook|chat)"[^{}]*"reason"[ \t]*:[^{}]*\}(?:[ \t]*\n```)?[ \t]*(?=\n|$)/g;

/** Takes out the notes by which the tutor's models hand a question on, where one slipped into the answer. */
export function stripLeakedHandoffJson(source: string): string {
  if (!source.includes('"target"')) return source;
  return source
    .replace(handoff, '')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}
