import type {
  PracticeQuestion,
  PracticeRating,
  PracticeReview,
  PracticeReviewResult,
} from './practiceClient';

/** A review of several questions, one after the other. */
export interface Practice {
  /** In this order. What is to be practised again comes once more at the end. */
  ids: readonly number[];
  position: number;
  /** How many were rated. */
  reviewed: number;
  /** When the last of them comes back, in Unix seconds. */
  lastDueAt: number;
}

export const beginPractice = (ids: readonly number[]): Practice => ({
  ids,
  position: 0,
  reviewed: 0,
  lastDueAt: 0,
});

export const skipQuestion = (practice: Practice): Practice => ({
  ...practice,
  position: practice.position + 1,
});

export function countReview(practice: Practice, { rating, due_at }: PracticeReviewResult): Practice {
  const { ids, position, reviewed } = practice;
  const again = rating === 'again' ? ids.slice(position, position + 1) : [];
  return { ids: [...ids, ...again], position: position + 1, reviewed: reviewed + 1, lastDueAt: due_at };
}

/** The questions that an address names, as "12,7"; nothing where it leaves the choice to the server. */
export function idsNamed(given: string | string[] | undefined): number[] | undefined {
  if (!given?.length) return undefined;
  return String(given)
    .split(',')
    .filter((id) => id.trim() !== '')
    .map(Number)
    .filter(Number.isFinite);
}

/** What a rating sends. Pressed again after a failure it sends the same, which the server saves once. */
export function reviewOf(
  rating: PracticeRating,
  last: PracticeReview | null,
  { state }: PracticeQuestion,
  given: Pick<PracticeReview, 'answer' | 'self_report'>,
): PracticeReview {
  if (last?.rating === rating) return last;
  return { request_id: makeRequestId(), version: state.version, rating, ...given };
}

export const makeRequestId = () => `rn-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;
