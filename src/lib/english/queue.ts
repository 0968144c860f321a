import { dayText } from '@/lib/time';

import type { DueWord, WordSchedule } from './client';

/** What is due in a word bank and when. It never holds the same step of a word twice. */
export type WordQueue = readonly DueWord[];

/** Tells one step of one word from all others. */
const keyOf = ({ kind, word_id, round_no }: DueWord) => `${kind}-${word_id}-${round_no ?? 0}`;

/** What is queued already keeps its time. */
export function enqueue(queue: WordQueue, words: readonly DueWord[]): WordQueue {
  const added = [...queue];
  for (const word of words) if (!added.some((queued) => keyOf(queued) === keyOf(word))) added.push(word);
  return added;
}

export const without = (queue: WordQueue, word: DueWord): WordQueue =>
  queue.filter((queued) => keyOf(queued) !== keyOf(word));

/** The next word to take. New words wait until nothing else is due; their own time doesn't matter. */
export function consumeNext(queue: WordQueue, now: number): DueWord | undefined {
  return (
    soonest(queue.filter(({ kind, due_at }) => kind !== 'new_word' && due_at <= now)) ??
    soonest(queue.filter(({ kind }) => kind === 'new_word'))
  );
}

/** When the next word falls due, if that is still today. */
export function nextToday(queue: WordQueue, now: number): number | null {
  const next = soonest(queue);
  return next && dayOf(next.due_at) === dayOf(now) ? next.due_at : null;
}

/** How a word comes back after an answer. */
export function followUps(word_id: number, schedule: WordSchedule): DueWord[] {
  const { quiz_round, quiz_next_at, consolidate_due_at, fsrs_due } = schedule;
  const steps: DueWord[] = [
    { kind: 'quiz_round', word_id, due_at: quiz_round && quiz_next_at, round_no: quiz_round },
    { kind: 'consolidate', word_id, due_at: consolidate_due_at, round_no: null },
    { kind: 'review', word_id, due_at: fsrs_due, round_no: null },
  ];
  return steps.filter(({ due_at }) => due_at !== 0);
}

/** Of several at the same time the one that was queued first. */
const soonest = (words: WordQueue): DueWord | undefined => [...words].sort((a, b) => a.due_at - b.due_at)[0];

const dayOf = (seconds: number) => dayText(new Date(seconds * 1000));
