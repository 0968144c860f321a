import type { Translate } from '@/i18n';
import type { Json } from '@/lib/http';

import type { MemoryRunEvent } from './client';

/** One line of what the server did in a run. */
export type TraceItem = StepItem | ModelCallItem;

interface StepItem {
  kind: 'system';
  id: string;
  stage: string;
  display: string;
  tone: Tone;
}

/** A question to the language model, and its answer as far as it has come. */
export interface ModelCallItem {
  kind: 'llm';
  id: string;
  turn: number;
  chunkIndex: number | undefined;
  label: string;
  response: string;
  done: boolean;
}

type Tone = 'muted' | 'ok' | 'warn';

interface Step {
  /** Names the text under `memory.trace_`, and stands for it where it is missing. */
  label: [key: string, name: string];
  tone: Tone;
  details?: (event: Json) => string;
}

const words = (value: unknown) => (typeof value === 'string' ? value : '');
const amount = (value: unknown) => (typeof value === 'number' ? value : undefined);

/** "total=12 new=3", without what the server didn't tell. */
const amounts =
  (...names: string[]) =>
  (event: Json) =>
    names
      .filter((name) => amount(event[name]) !== undefined)
      .map((name) => `${name}=${event[name]}`)
      .join(' ');

const steps: ReadonlyMap<unknown, Step> = new Map<unknown, Step>([
  ['run_started', { label: ['started', 'Started'], tone: 'muted', details: ({ mode }) => words(mode) }],
  ['trace_loaded', { label: ['loaded', 'Loaded'], tone: 'muted', details: amounts('total', 'new') }],
  ['chunked', { label: ['chunked', 'Chunked'], tone: 'muted', details: amounts('chunks', 'budget') }],
  ['facts_extracted', { label: ['facts', 'Facts extracted'], tone: 'ok', details: amounts('kept', 'added') }],
  [
    'op_applied',
    { label: ['op', 'Edit'], tone: 'ok', details: ({ op, detail }) => `${words(op)} ${words(detail)}` },
  ],
  ['op_rejected', { label: ['rejected', 'Rejected'], tone: 'warn', details: ({ detail }) => words(detail) }],
  ['doc_updated', { label: ['updated', 'Updated'], tone: 'ok', details: ({ action }) => words(action) }],
  [
    'undo_applied',
    {
      label: ['undo', 'Undo'],
      tone: 'warn',
      details: ({ remaining }) => `remaining=${amount(remaining) ?? 0}`,
    },
  ],
  [
    'done',
    {
      label: ['done', 'Done'],
      tone: 'ok',
      details: ({ facts_added: added }) => (amount(added) === undefined ? '' : `+${added} facts`),
    },
  ],
  ['cancelled', { label: ['cancelled', 'Cancelled'], tone: 'warn' }],
  ['error', { label: ['error', 'Error'], tone: 'warn', details: ({ message }) => words(message) }],
]);

/** Makes one item of all that belongs to a call of the language model, and of every other step that says something. */
export function groupEvents(events: readonly MemoryRunEvent[], t: Translate): TraceItem[] {
  const items: TraceItem[] = [];
  const openCalls: ModelCallItem[] = [];

  for (const { seq, payload } of events) {
    const { stage } = payload;
    const turn = amount(payload.turn) ?? 0;
    if (stage === 'llm_io_start') {
      const call: ModelCallItem = {
        kind: 'llm',
        id: `llm-${seq}`,
        turn,
        chunkIndex: amount(payload.chunk_index),
        label: words(payload.label) || 'llm',
        response: '',
        done: false,
      };
      items.push(call);
      openCalls.push(call);
      continue;
    }
    if (stage === 'llm_io_delta' || stage === 'llm_io_end') {
      const index = openCalls.findLastIndex((call) => call.turn === turn);
      const call = openCalls[index];
      if (!call) continue;
      if (stage === 'llm_io_delta') {
        call.response += words(payload.delta);
      } else {
        call.response = words(payload.response);
        call.done = true;
        openCalls.splice(index, 1);
      }
      continue;
    }
    const step = steps.get(stage);
    if (!step) continue;
    const [key, name] = step.label;
    const display = [t(`memory.trace_${key}`, name), step.details?.(payload).trim()]
      .filter(Boolean)
      .join(' · ');
    items.push({ kind: 'system', id: `sys-${seq}`, stage: words(stage), display, tone: step.tone });
  }
  return items;
}

/** How far a run has come, in whole percent. */
export function percentOf(events: readonly MemoryRunEvent[]): number {
  const last = events.findLast(({ payload }) => payload.stage === 'progress')?.payload;
  const [turn, total] = [amount(last?.turn) ?? 0, amount(last?.total) ?? 0];
  return total > 0 ? Math.round((turn / total) * 100) : 0;
}

/** How many times a run can be undone, as far as its events tell. */
export function undoDepthOf(events: readonly MemoryRunEvent[]): number {
  const last = events.findLast(
    ({ payload: { stage, undo_depth } }) =>
      (stage === 'doc_updated' || stage === 'undo_applied') && amount(undo_depth) !== undefined,
  );
  return amount(last?.payload.undo_depth) ?? 0;
}
