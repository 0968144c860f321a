import { list, number, oneOf, record, requestJson, segment } from '@/lib/http';
import { deviceTimezone } from '@/lib/time';

import { toQuestionEntry, type QuestionEntry } from './client';

/** What is due today, where the person is. */
export interface PracticeSummary {
  due: number;
  /** How many of these were due before today. */
  overdue: number;
  reviewed_today: number;
  /** All that comes back sooner or later. */
  total: number;
  /** Unix seconds; 0 where nothing follows. */
  next_due_at: number;
}

export interface PracticeQuestion {
  entry: QuestionEntry;
  /** Goes back with a review: the server refuses one of a question that was reviewed elsewhere meanwhile. */
  state: { version: number };
}

export interface PracticeCheckResult {
  /** `null` where the person has to compare for themselves. */
  correct: boolean | null;
}

/** How well someone remembered. */
export type PracticeRating = (typeof practiceRatings)[number];
export const practiceRatings = ['again', 'hard', 'good', 'easy'] as const;

export interface PracticeReview {
  /** Saved once, however often it is sent. */
  request_id: string;
  version: number;
  rating: PracticeRating;
  answer: string;
  /** The person says that they know it, without an answer that was checked. */
  self_report: boolean;
}

export interface PracticeReviewResult {
  /** When the question comes back, in Unix seconds. */
  due_at: number;
  rating: PracticeRating;
}

const path = '/api/question-notebook/practice';
const questionPath = (entryId: number) => `${path}/questions/${segment(entryId)}`;

export async function getPracticeSummary(): Promise<PracticeSummary> {
  const summary = record(await requestJson(`${path}/summary`, { query: { timezone: deviceTimezone() } }));
  return {
    due: number(summary.due),
    overdue: number(summary.overdue),
    reviewed_today: number(summary.reviewed_today),
    total: number(summary.total),
    next_due_at: number(summary.next_due_at),
  };
}

/** The questions that are due, in the order in which to practise them. */
export async function getPracticeQueue(categoryId?: number): Promise<PracticeQuestion[]> {
  const query = { timezone: deviceTimezone(), category_id: categoryId };
  return list(await requestJson(`${path}/queue`, { query })).map(toPracticeQuestion);
}

export const getPracticeQuestion = async (entryId: number): Promise<PracticeQuestion> =>
  toPracticeQuestion(await requestJson(questionPath(entryId)));

export async function checkPracticeAnswer(entryId: number, answer: string): Promise<PracticeCheckResult> {
  const { correct } = record(await requestJson(`${questionPath(entryId)}/check`, { body: { answer } }));
  return { correct: typeof correct === 'boolean' ? correct : null };
}

export async function savePracticeReview(
  entryId: number,
  review: PracticeReview,
): Promise<PracticeReviewResult> {
  const saved = record(await requestJson(`${questionPath(entryId)}/review`, { body: review }));
  return { due_at: number(saved.due_at), rating: oneOf(saved.rating, practiceRatings, review.rating) };
}

/** How practice went lately. What the server tells of it is its own. */
export const getPracticeAnalytics = (days = 30): Promise<unknown> =>
  requestJson(`${path}/analytics`, { query: { timezone: deviceTimezone(), days } });

function toPracticeQuestion(value: unknown): PracticeQuestion {
  const { entry, state } = record(value);
  return { entry: toQuestionEntry(entry), state: { version: number(record(state).version) } };
}
