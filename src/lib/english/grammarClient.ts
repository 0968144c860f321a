/*
 * Fetches grammar topics, the points of a topic, a point's explanation and questions, and the
 * reviews that are due, and sends answers to be marked. Each function makes one request and
 * rebuilds the untyped answer field by field into the types declared here, so callers never handle
 * raw JSON. The ids lead from one call to the next: topic, point, then an answer named by point
 * and question index. Nothing is kept between calls.
 */
import { list, number, readMs, record, requestJson, segment, text, thing } from '@/lib/http';

import { englishPath } from './client';

export interface GrammarTopic {
  id: number;
  /** May be empty; then the slug names the topic. */
  title: string;
  slug: string;
  point_count: number;
}

/**
 * `state` is passed on as the server sends it, without a check against the known names, so callers
 * may meet another string.
 */
export interface GrammarPointRow {
  id: number;
  title: string;
  /** "mastered", "review_due", "learning", or empty. */
  state: string;
  started: boolean;
}

export interface GrammarPoint {
  id: number;
  title: string;
  explanation: {
    intro: string;
    formula: string;
    rules: string[];
    common_errors: string[];
    examples: string[];
  };
  /**
   * The order is the server's and nothing is filtered out, because an item's index here is the
   * `questionIdx` that `submitGrammarAnswer` sends.
   */
  quiz_items: GrammarQuizItem[];
}

export interface GrammarQuizItem {
  stem: string;
  /** Empty where the answer is typed. */
  options: string[];
}

export interface GrammarReviewItem {
  point_id: number;
  /** The question's place among those of its point, from 0. */
  question_idx: number;
  question: GrammarQuizItem;
  point_title: string;
}

export interface GrammarReview {
  items: GrammarReviewItem[];
  /** How many are due in all, with those that the daily limit holds back. */
  overdue_total: number;
}

/**
 * `answer` is the server's own form: " Written" comes back as correct with "written".
 */
export interface GrammarAnswerResult {
  correct: boolean;
  answer: string;
}

const path = `${englishPath}/grammar`;

export async function listGrammarTopics(level?: string): Promise<GrammarTopic[]> {
  // An empty level is left out of the query, just like a missing one.
  const answer = await requestJson(`${path}/topics`, { query: { level: level || undefined } });
  return list(answer, 'topics')
    .map(record)
    .map(({ id, title, slug, point_count }) => ({
      id: number(id),
      title: text(title),
      slug: text(slug),
      point_count: number(point_count),
    }));
}

export async function getGrammarTopicPoints(topicId: number): Promise<GrammarPointRow[]> {
  return list(await requestJson(`${path}/topics/${segment(topicId)}/points`), 'points')
    .map(record)
    .map(({ id, title, state, started }) => ({
      id: number(id),
      title: text(title),
      state: text(state),
      started: started === true,
    }));
}

export async function getGrammarPoint(pointId: number): Promise<GrammarPoint> {
  const point = thing(await requestJson(`${path}/points/${segment(pointId)}`), 'id');
  const explanation = record(point.explanation);
  return {
    id: number(point.id),
    title: text(point.title),
    explanation: {
      intro: text(explanation.intro),
      formula: text(explanation.formula),
      rules: texts(explanation.rules),
      common_errors: texts(explanation.common_errors),
      examples: texts(explanation.examples),
    },
    quiz_items: list(point.quiz_items).map(toQuizItem),
  };
}

export async function getGrammarReview(): Promise<GrammarReview> {
  // Where both fields are missing this reads as no items and 0 overdue, the same as when nothing
  // is due.
  const review = record(await requestJson(`${path}/review`));
  return {
    items: list(review.items)
      .map(record)
      .map(({ point_id, question_idx, question, point_title }) => ({
        point_id: number(point_id),
        question_idx: number(question_idx),
        question: toQuizItem(question),
        point_title: text(point_title),
      })),
    overdue_total: number(review.overdue_total),
  };
}

export async function submitGrammarAnswer(given: {
  pointId: number;
  questionIdx: number;
  answer: string;
}): Promise<GrammarAnswerResult> {
  // The answer goes out as typed, since the server does the marking.
  const body = { point_id: given.pointId, question_idx: given.questionIdx, answer: given.answer };
  const { correct, answer } = record(await requestJson(`${path}/answer`, { body, waitMs: readMs }));
  // Anything but a literal true counts as wrong.
  return { correct: correct === true, answer: text(answer) };
}

/**
 * Used for a point's questions and for those under review. Missing options become an empty list,
 * which means that the answer is typed.
 */
function toQuizItem(value: unknown): GrammarQuizItem {
  const { stem, options } = record(value);
  return { stem: text(stem), options: texts(options) };
}

/**
 * Drops items that read as empty, so later ones move up: "a", "", "b" becomes "a", "b". Not for
 * lists whose positions matter. The arrow keeps `map` from handing the index to `text` as a second
 * argument.
 */
const texts = (value: unknown) =>
  list(value)
    .map((item) => text(item))
    .filter(Boolean);
