/*
 * Checks how the events of a run become what the person sees: lines of a log, answers of the
 * language model, a percentage and a depth of undo. Each test builds its events with run, which
 * numbers them by position, and these numbers come back in the ids of the items. The expected
 * lines are English, taken through the real t.
 */
import { t } from '@/i18n';

import { groupEvents, percentOf, undoDepthOf } from './trace';

const run = (...payloads: Record<string, unknown>[]) =>
  payloads.map((payload, seq) => ({ seq, ts: 0, payload }));

// Figures that are no numbers are left out, so chunks 'many' vanishes while budget stays. An undo
// without a count reads as remaining=0, and a step without details gets no separator.
test.each([
  [{ stage: 'run_started', mode: 'audit' }, 'Started · audit', 'muted'],
  [{ stage: 'trace_loaded', total: 12, new: 0 }, 'Loaded · total=12 new=0', 'muted'],
  [{ stage: 'chunked', chunks: 'many', budget: 8000 }, 'Chunked · budget=8000', 'muted'],
  [{ stage: 'op_applied', op: 'add', detail: 'Likes maps' }, 'Edit applied · add Likes maps', 'ok'],
  [{ stage: 'undo_applied' }, 'Undo · remaining=0', 'warn'],
  [{ stage: 'done', facts_added: 2 }, 'Done · +2 facts', 'ok'],
  [{ stage: 'cancelled' }, 'Cancelled', 'warn'],
])('%j is one line of the log', (payload, display, tone) => {
  expect(groupEvents(run(payload), t)).toEqual([
    { kind: 'system', id: 'sys-0', stage: payload.stage, display, tone },
  ]);
});

test('what the model answers goes to the latest open call of its turn', () => {
  // Two calls overlap here. The first delta comes before any start and the last after the end of
  // turn 2, so both are dropped. The progress event makes no item.
  const events = run(
    { stage: 'llm_io_delta', turn: 1, delta: 'lost' },
    { stage: 'llm_io_start', turn: 1, chunk_index: 0, label: 'first' },
    { stage: 'llm_io_start', turn: 2 },
    { stage: 'llm_io_delta', turn: 1, delta: 'One ' },
    { stage: 'llm_io_delta', turn: 2, delta: 'Two' },
    { stage: 'llm_io_delta', turn: 1, delta: 'more' },
    { stage: 'progress', turn: 1, total: 2 },
    { stage: 'llm_io_end', turn: 2, response: 'All of two' },
    { stage: 'llm_io_delta', turn: 2, delta: 'late' },
  );
  // The ids 1 and 2 are the positions of the two start events. The end event puts its whole
  // response in place of the 'Two' gathered so far, while turn 1 never ends and stays open with
  // its pieces joined.
  expect(groupEvents(events, t)).toEqual([
    { kind: 'llm', id: 'llm-1', turn: 1, chunkIndex: 0, label: 'first', response: 'One more', done: false },
    { kind: 'llm', id: 'llm-2', turn: 2, label: 'llm', response: 'All of two', done: true },
  ]);
});

test('the latest figures count', () => {
  const events = run({ stage: 'progress', turn: 1, total: 8 }, { stage: 'progress', turn: 3, total: 8 });
  // 3 of 8 is 37.5 percent, which rounds up to 38.
  expect(percentOf(events)).toBe(38);
  // A total of zero gives 0 instead of a division by zero.
  expect(percentOf(run({ stage: 'progress', turn: 3, total: 0 }))).toBe(0);
  expect(percentOf([])).toBe(0);
  // The last event tells no depth, so the search goes back past it to the undo, which left 1.
  const undone = run(
    { stage: 'doc_updated', undo_depth: 2 },
    { stage: 'undo_applied', undo_depth: 1 },
    { stage: 'doc_updated' },
  );
  expect(undoDepthOf(undone)).toBe(1);
});
