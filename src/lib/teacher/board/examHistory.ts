import { count, number, record, records, requestJson, segment, text, type Json } from '@/lib/http';
import { clockText, dayText } from '@/lib/time';

import type { DisplayChip } from './chips';
import { KANBAN_PREFIX } from './classBoard';

/** The papers that a student was given. */
export interface ExamHistoryView {
  studentUserId: string;
  classId: number | null;
  rows: ExamHistoryRow[];
}

/** All times are in Unix seconds. */
export interface ExamHistoryRow {
  assignmentId: number;
  paperId: string;
  title: string;
  deadlineTs: number | null;
  /** As in `EXAM_SUB_STATUSES`, or one that this app doesn't know. */
  status: string;
  score: number | null;
  maxScore: number | null;
  /** The score in percent. */
  pct: number | null;
  late: boolean;
  durationS: number | null;
  gradedAt: number | null;
  classAvg: number | null;
  /** How much of the class did worse, in percent. */
  beatPct: number | null;
}

export const fetchStudentExams = async (studentId: string): Promise<ExamHistoryView> =>
  normalizeExamHistory(await requestJson(`${KANBAN_PREFIX}/students/${segment(studentId)}/exams`));

export function normalizeExamHistory(body: unknown): ExamHistoryView {
  const answer = record(body);
  return {
    studentUserId: text(answer.student_user_id),
    classId: number(answer.class_id, null),
    rows: records(answer.rows).map(toRow),
  };
}

function toRow(row: Json): ExamHistoryRow {
  return {
    assignmentId: count(row.assignment_id),
    paperId: text(row.paper_id),
    title: text(row.title),
    deadlineTs: number(row.deadline_ts, null),
    status: text(row.status),
    score: number(row.score, null),
    maxScore: number(row.max_score, null),
    pct: number(row.pct, null),
    late: row.late === true,
    durationS: number(row.duration_s, null),
    gradedAt: number(row.graded_at, null),
    classAvg: number(row.class_avg, null),
    beatPct: number(row.beat_pct, null),
  };
}

interface ExamRowDisplay {
  /** In percent. */
  score: number | null;
  scoreShown: boolean;
  chip: DisplayChip | null;
}

/** The score of a marked paper, or how far the student is with it. `now` is in Unix seconds. */
export function examRowDisplay(row: ExamHistoryRow, now: number): ExamRowDisplay {
  const { status, pct, beatPct } = row;
  if (status !== 'graded') return { score: null, scoreShown: false, chip: openChip(row, now) };
  const chip: DisplayChip | null =
    pct !== null && beatPct !== null
      ? { key: 'teacher.kb_exam_beat', params: { n: beatPct }, level: 'muted' }
      : null;
  return { score: pct, scoreShown: pct !== null, chip };
}

function openChip({ status, deadlineTs }: ExamHistoryRow, now: number): DisplayChip {
  switch (status) {
    case 'expired':
      return { key: 'teacher.kb_exam_expired', level: 'warnc' };
    case 'submitted':
    case 'grading':
    case 'in_progress':
      return { key: `teacher.kb_exam_${status}`, level: 'muted' };
    case 'assigned':
      return { ...dueText(deadlineTs, now), level: 'urg' };
    default:
      return { key: 'teacher.kb_exam_other', level: 'muted' };
  }
}

function dueText(deadline: number | null, now: number): Pick<DisplayChip, 'key' | 'params'> {
  if (deadline === null) return { key: 'teacher.kb_exam_due' };
  if (deadline < now) return { key: 'teacher.kb_exam_due_late' };
  const due = dateOf(deadline);
  if (dayText(due) !== dayText(dateOf(now))) {
    return { key: 'teacher.kb_exam_due_date', params: monthDayParts(deadline) };
  }
  if (due.getHours() >= 18) return { key: 'teacher.kb_exam_due_tonight' };
  // As the student reads it.
  return { key: 'dom_hw.due_today', params: { time: clockText(due) } };
}

/** The day on this device, for texts such as `teacher.kb_exam_due_date`. */
export function monthDayParts(seconds: number): { m: number; d: number } {
  const date = dateOf(seconds);
  return { m: date.getMonth() + 1, d: date.getDate() };
}

const dateOf = (seconds: number) => new Date(Math.max(0, seconds) * 1000);
