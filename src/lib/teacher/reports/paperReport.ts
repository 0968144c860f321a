import type { TextKey } from '@/i18n';
import { count, first, list, number, record, records, requestJson, text } from '@/lib/http';

/** How far the students are with a paper, and how it turned out. */
export interface ExamReportOverview {
  paper_id: string;
  assignment_id: number | null;
  /** Null where the report is not about a class. */
  class_id: number | null;
  total: number;
  submitted: number;
  pending: number;
  graded: number;
  avg: number | null;
  max: number | null;
  min: number | null;
  /** One for each of `EXAM_BUCKET_ORDER`. */
  buckets: ScoreBand[];
}

interface ScoreBand {
  label: string;
  count: number;
}

export interface PerQuestionRow {
  no: number;
  id: string;
  type: string;
  graded: number;
  wrong: number;
  /** In percent. */
  wrong_rate: number;
  avg_earned: number;
  score_max: number;
}

export interface SubmissionRow {
  user_id: string;
  display_name: string;
  class_display: string;
  /** One of `EXAM_SUB_STATUSES`, or one that this app doesn't know. */
  status: string;
  score: number | null;
  max_score: number | null;
  pct: number | null;
  duration_s: number | null;
  late: boolean;
}

/** One student's answer to one question. */
export interface QuestionAnswerRow {
  userId: string;
  name: string;
  status: string;
  answer: string;
  verdict: string | null;
  earned: number | null;
  scoreMax: number | null;
  comment: string | null;
}

export const EXAM_BUCKET_ORDER = ['0-59', '60-69', '70-79', '80-89', '90+'] as const;

interface ReportOptions {
  /** The assignment that the report is about; without it, all that has to do with the paper. */
  assignmentAnchorId?: number | null;
}

const ask = (part: string, paper_id: string, { assignmentAnchorId }: ReportOptions = {}, qid?: string) =>
  requestJson(`/api/teacher/exam-reports/${part}`, {
    query: { paper_id, assignment_id: assignmentAnchorId ?? undefined, qid },
  });

export const fetchExamOverview = async (
  paperId: string,
  options?: ReportOptions,
): Promise<ExamReportOverview> => normalizeExamOverview(await ask('overview', paperId, options));

export const fetchExamSubmissions = async (
  paperId: string,
  options?: ReportOptions,
): Promise<SubmissionRow[]> =>
  records(await ask('submissions', paperId, options), 'rows').map((row) => ({
    user_id: text(row.user_id),
    display_name: text(row.display_name),
    class_display: text(row.class_display),
    status: text(row.status),
    score: number(row.score, null),
    max_score: number(row.max_score, null),
    pct: number(row.pct, null),
    duration_s: number(row.duration_s, null),
    late: row.late === true,
  }));

/** What went wrong most comes first. */
export const fetchExamPerQuestion = async (
  paperId: string,
  options?: ReportOptions,
): Promise<PerQuestionRow[]> =>
  records(await ask('per-question', paperId, options), 'rows')
    .map((row) => ({
      no: count(first(row, 'no', 'question_no')),
      id: text(row.id),
      type: text(row.type),
      graded: count(row.graded),
      wrong: count(row.wrong),
      wrong_rate: number(row.wrong_rate),
      avg_earned: number(row.avg_earned),
      score_max: count(row.score_max),
    }))
    .sort((one, other) => other.wrong_rate - one.wrong_rate || one.no - other.no);

export const fetchExamQuestionAnswers = async (
  paperId: string,
  questionId: string,
  options?: ReportOptions,
): Promise<QuestionAnswerRow[]> =>
  records(await ask('question-answers', paperId, options, questionId), 'rows').map((row) => ({
    userId: text(row.user_id),
    name: text(row.display_name).trim() || text(row.user_id),
    status: text(row.status),
    answer: text(row.answer),
    verdict: text(row.verdict, '') || null,
    earned: number(row.earned, null),
    scoreMax: number(row.score_max, null),
    comment: text(row.comment, '') || null,
  }));

export function normalizeExamOverview(body: unknown): ExamReportOverview {
  const answer = record(body);
  const counts = new Map(
    list(answer.buckets)
      .map(record)
      .map((bucket) => [text(bucket.label).trim(), count(bucket.count)]),
  );
  return {
    paper_id: text(answer.paper_id),
    assignment_id: count(answer.assignment_id) || null,
    class_id: count(answer.class_id) || null,
    total: count(answer.total),
    submitted: count(answer.submitted),
    pending: count(answer.pending),
    graded: count(answer.graded),
    avg: number(answer.avg, null),
    max: number(answer.max, null),
    min: number(answer.min, null),
    buckets: EXAM_BUCKET_ORDER.map((label) => ({ label, count: counts.get(label) ?? 0 })),
  };
}

/** In percent of the tallest. */
export function bucketHeights(buckets: readonly ScoreBand[]): number[] {
  const most = Math.max(0, ...buckets.map((bucket) => bucket.count));
  return buckets.map((bucket) => (most > 0 ? Math.round((100 * bucket.count) / most) : 0));
}

export const EXAM_SUB_STATUSES = [
  'assigned',
  'in_progress',
  'submitted',
  'grading',
  'graded',
  'expired',
] as const;

const POST_SUBMIT_STATES: readonly string[] = ['submitted', 'grading', 'graded'];

export const isSubmittedFamily = (status: string): boolean => POST_SUBMIT_STATES.includes(status);

export function statusLabelKey(status: string): TextKey {
  const known = EXAM_SUB_STATUSES.find((one) => one === status.trim());
  return known ? `teacher.report_status_${known}` : 'teacher.report_status_other';
}

export const groupRosterRows = (rows: readonly SubmissionRow[]) => ({
  submitted: rows.filter(({ status }) => isSubmittedFamily(status)),
  notSubmitted: rows.filter(({ status }) => !isSubmittedFamily(status)),
});

const PENDING_FOLD_LIMIT = 8;

/** The rows to show of those who have not handed in, and how many are folded away. */
export function foldPendingList<Row>(rows: readonly Row[], expanded: boolean, limit = PENDING_FOLD_LIMIT) {
  const items = expanded ? rows : rows.slice(0, limit);
  return { items, hidden: rows.length - items.length };
}

/** The best first; who has no marks comes last. */
export const scorebookOrder = (rows: readonly SubmissionRow[]): SubmissionRow[] =>
  rows.toSorted(
    (one, other) =>
      (other.pct ?? -Infinity) - (one.pct ?? -Infinity) || (one.user_id < other.user_id ? -1 : 1),
  );

/** Who has the paper, too, but is not in the report. */
export function reportAnnotations({
  classIdNull,
  nclasses,
  manual,
}: {
  classIdNull: boolean;
  nclasses: number;
  manual: number;
}) {
  // Such a report is about one student who was picked by hand.
  if (classIdNull && manual > 0) return { singleManual: manual, multiClass: false, moreManual: 0 };
  return { singleManual: null, multiClass: nclasses > 1, moreManual: manual };
}
