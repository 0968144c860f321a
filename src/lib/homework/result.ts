import { answerText } from '@/lib/chat';
import { list, number, record, requestJson, segment, text } from '@/lib/http';
import type { ExamWrongEntry } from '@/lib/questions/client';

import type { StudentExamQuestion, StudentExamTask } from './tasks';

/** How a paper was marked, or how far that is. */
export interface StudentExamResult {
  /** As in `StudentTaskRow`. */
  status: string;
  /** Seconds until it is worth asking again, while it is being marked. */
  retryAfter: number | null;
  score: number | null;
  maxScore: number | null;
  submittedTs: number | null;
  perQuestion: StudentQuestionResult[];
  classAvg: number | null;
  /** 1 is the best of `rankTotal`. */
  rank: number | null;
  rankTotal: number | null;
  durationSeconds: number | null;
}

/** Its texts may hold formulas. */
export interface StudentQuestionResult {
  id: string;
  /** 0 where unknown. */
  no: number;
  type: string;
  stem: string;
  userAnswer: string;
  correctAnswer: string;
  explanation: string;
  /** "correct", "partial", "incorrect", "needs_review", "ai_failed" or "unjudged". */
  verdict: string;
  earned: number;
  scoreMax: number;
  /** What the AI says to the answer. */
  comment: string;
}

export async function fetchExamResult(id: number): Promise<StudentExamResult> {
  const result = record(await requestJson(`/api/student/exam-tasks/${segment(id)}/result`));
  return {
    status: text(result.status).trim(),
    retryAfter: number(result.retry_after, null),
    score: number(result.score, null),
    maxScore: number(result.max_score, null),
    submittedTs: number(result.submitted_at, null),
    perQuestion: list(result.per_question).map(toQuestionResult),
    classAvg: number(result.class_avg, null),
    rank: number(result.rank, null),
    rankTotal: number(result.rank_total, null),
    durationSeconds: number(result.duration_seconds, null),
  };
}

function toQuestionResult(value: unknown): StudentQuestionResult {
  const row = record(value);
  return {
    id: text(row.id),
    no: Math.trunc(number(row.no)),
    type: text(row.type),
    stem: text(row.stem),
    userAnswer: answerText(row.user_answer),
    correctAnswer: answerText(row.correct_answer),
    explanation: text(row.explanation),
    verdict: text(row.verdict),
    earned: number(row.earned),
    scoreMax: number(row.score_max),
    comment: text(row.comment),
  };
}

/** The question of the paper that a row speaks of. */
export const questionOf = (
  task: StudentExamTask | undefined,
  { id, no }: StudentQuestionResult,
): StudentExamQuestion | undefined =>
  task?.questions.find(({ qid }) => id !== '' && qid === id) ??
  task?.questions.find((question) => question.no === no);

/** Tells rows apart that the server gave neither an id nor a number. */
export const identityOf = ({ id, no }: StudentQuestionResult, index: number): string =>
  id || (no > 0 ? `q${no}` : `row${index + 1}`);

/** What the question notebook keeps of a row. */
export function notebookEntry(
  task: StudentExamTask,
  row: StudentQuestionResult,
  index: number,
): ExamWrongEntry {
  const options = questionOf(task, row)?.options ?? [];
  return {
    origin_ref: `exam:${task.paperId || `sid${task.id}`}`,
    question_id: identityOf(row, index),
    question: row.stem,
    question_type: row.type,
    options: Object.fromEntries(options.map(({ label, text: option }) => [label, option])),
    correct_answer: row.correctAnswer,
    explanation: row.explanation,
    user_answer: row.userAnswer,
    is_correct: row.verdict === 'correct',
    result: verdictToAssessmentResult(row.verdict),
    material_title: task.title,
  };
}

function verdictToAssessmentResult(verdict: string): string {
  if (verdict === 'correct' || verdict === 'partial') return verdict;
  return ['needs_review', 'ai_failed', 'unjudged'].includes(verdict) ? 'ungraded' : 'incorrect';
}

/** Share of the answers that are right, and of the class that did less well. Null where that can't be told. */
export function standingOf({ perQuestion, rank, rankTotal }: StudentExamResult) {
  const total = perQuestion.length;
  const correct = perQuestion.filter(({ verdict }) => verdict === 'correct').length;
  return {
    accuracy: total ? { pct: percent(correct, total), correct, total } : null,
    beaten: rank !== null && rankTotal ? percent(rankTotal - rank, rankTotal) : null,
  };
}

const percent = (part: number, whole: number) => Math.min(100, Math.max(0, Math.round((100 * part) / whole)));

/** "1:02:05" or "02:05". */
export function fmtDuration(duration: number): string {
  const seconds = Math.max(0, Math.round(duration));
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60].map((part) => String(part).padStart(2, '0'));
  const hours = Math.floor(seconds / 3600);
  return [...(hours ? [hours] : []), ...parts].join(':');
}
