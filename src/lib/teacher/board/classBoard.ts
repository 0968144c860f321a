import type { TextKey, Translate } from '@/i18n';
import { count, list, number, record, records, requestJson, RequestError, text } from '@/lib/http';

import type { DisplayChip, DisplayLevel } from './chips';

/** All that a teacher's class board asks for lies below this address. */
export const KANBAN_PREFIX = '/api/teacher/class-kanban';

/** The numbers of days that a board can count over. */
export const KANBAN_DAYS_OPTIONS = [7, 14, 30] as const;

/** Over how many days the board counts: a week, unless it is told a number that the server can do. */
export const kanbanWindowDays = (days: number): number => (days >= 1 && days <= 90 ? Math.round(days) : 7);

/** How a class did in the last days. */
export interface KanbanOverview {
  classId: number;
  days: number;
  /** How many students there are. */
  roster: number;
  pooledAvg: number | null;
  submitRate: { submitted: number; total: number; pct: number | null };
  /** How many of the students learned. */
  active: { n: number; roster: number };
  followupCount: number;
  weeklyTrend: { week: string; submitted: number; graded: number }[];
}

/** What the students of a class get wrong, the worst first. */
export interface KpWeakView {
  classId: number;
  days: number;
  top: KpWeakRow[];
  /** Each student's own worst point. */
  top1ByUser: ReadonlyMap<string, KpTop1>;
}

/** A knowledge point with wrong answers: `err` of `total`. */
export interface KpTop1 {
  label: string;
  /** Where the answers were given. */
  source: string;
  err: number;
  total: number;
}

export interface KpWeakRow extends KpTop1 {
  students: number;
}

export interface KpWeakDetailsView {
  classId: number;
  days: number;
  kp: string;
  paperId: string | null;
  rows: KpWeakDetailRow[];
}

/** A question of a paper that tests the point. */
export interface KpWeakDetailRow {
  paperId: string;
  /** The paper's. */
  title: string;
  id: string;
  /** The question's number in the paper; 0 where it has none. */
  no: number;
  type: string;
  graded: number;
  wrong: number;
  /** How many got it wrong. */
  students: number;
  /** In percent. */
  wrongRate: number | null;
  avgEarned: number | null;
  scoreMax: number;
  /** The server's word on the question. */
  band: string | null;
}

/** A student to talk to, and why. */
export interface FollowupRow {
  userId: string;
  displayName: string;
  /** `n` counts papers or days, by the code. */
  reasons: { code: string; n: number }[];
  pendingExamCount: number;
  silentDays: number | null;
  lowStreak: boolean;
}

const ask = (part: string, query: Record<string, string | number | undefined>) =>
  requestJson(`${KANBAN_PREFIX}/${part}`, { query });

export async function fetchKanbanOverview(classId: number, days: number): Promise<KanbanOverview> {
  const answer = record(await ask('overview', { class_id: classId, days: kanbanWindowDays(days) }));
  const roster = count(answer.roster);
  const submitted = count(record(answer.submit_rate).submitted);
  const total = count(record(answer.submit_rate).total);
  return {
    classId: count(answer.class_id),
    days: count(answer.days, 7),
    roster,
    pooledAvg: number(answer.pooled_avg, null),
    submitRate: { submitted, total, pct: total > 0 ? Math.min(100, percent(submitted, total)) : null },
    active: { n: count(record(answer.active).n), roster: count(record(answer.active).roster, roster) },
    followupCount: count(answer.followup_count),
    weeklyTrend: list(answer.weekly_trend)
      .map(record)
      .map((week) => ({
        week: text(week.week),
        submitted: count(week.submitted),
        graded: count(week.graded),
      })),
  };
}

const percent = (part: number, whole: number) => Math.round((100 * part) / whole);

/** Of a whole class, or of one of its students. */
export async function fetchKanbanKpWeak(
  classId: number,
  days: number,
  studentId?: string,
): Promise<KpWeakView> {
  const query = { class_id: classId, days: kanbanWindowDays(days), student_user_id: studentId };
  const answer = record(await ask('kp-weak', query));
  const top1ByUser = new Map<string, KpTop1>();
  for (const student of list(answer.per_student).map(record)) {
    const point = toPoint(student.top1);
    if (point && text(student.user_id)) top1ByUser.set(text(student.user_id), point);
  }
  return {
    classId: count(answer.class_id),
    days: count(answer.days, 7),
    top: list(answer.top).flatMap((row) => {
      const point = toPoint(row);
      return point ? { ...point, students: count(record(row).students) } : [];
    }),
    top1ByUser,
  };
}

/** Null for a point without a name. */
export function toPoint(value: unknown): KpTop1 | null {
  const { label, source, err, total } = record(value);
  const name = text(label).trim();
  return name ? { label: name, source: text(source), err: count(err), total: count(total) } : null;
}

/** In which questions a point went wrong, in all papers or in one. */
export async function fetchKanbanKpWeakDetails(
  classId: number,
  days: number,
  kp: string,
  paperId = '',
): Promise<KpWeakDetailsView> {
  const query = {
    class_id: classId,
    days: kanbanWindowDays(days),
    kp,
    paper_id: paperId.trim() || undefined,
  };
  const answer = record(await ask('kp-weak/details', query));
  return {
    classId: count(answer.class_id),
    days: count(answer.days, 7),
    kp: text(answer.kp),
    paperId: text(answer.paper_id).trim() ? text(answer.paper_id) : null,
    rows: records(answer.rows).map((row) => ({
      paperId: text(row.paper_id),
      title: text(row.title),
      id: text(row.id),
      no: count(row.no),
      type: text(row.type),
      graded: count(row.graded),
      wrong: count(row.wrong),
      students: count(row.students),
      wrongRate: number(row.wrong_rate, null),
      avgEarned: number(row.avg_earned, null),
      scoreMax: count(row.score_max),
      band: text(row.band).trim() || null,
    })),
  };
}

export async function fetchKanbanFollowups(classId: number): Promise<FollowupRow[]> {
  return records(await ask('followups', { class_id: classId })).map((row) => ({
    userId: text(row.user_id),
    displayName: text(row.display_name).trim() || text(row.user_id),
    reasons: records(row.reasons).map(({ code, n }) => ({ code: text(code), n: count(n) })),
    pendingExamCount: count(row.pending_exam_count),
    silentDays: number(row.silent_days, null),
    lowStreak: row.low_streak === true,
  }));
}

/** The share of wrong answers, in percent. */
export const kpBarPct = ({ err, total }: Pick<KpTop1, 'err' | 'total'>): number =>
  total > 0 ? Math.min(100, percent(err, total)) : 0;

export function kpLevel(wrongPct: number): Extract<DisplayLevel, 'err' | 'warn' | 'muted'> {
  if (wrongPct >= 60) return 'err';
  return wrongPct >= 30 ? 'warn' : 'muted';
}

/** Only of papers does the server know the questions. */
export const canDrillKpRow = ({ source }: Pick<KpTop1, 'source'>): boolean => source === 'exam';

const typeKeys: Partial<Record<string, TextKey>> = {
  choice: 'teacher.kb_qtype_choice',
  fill_in_blank: 'teacher.kb_qtype_fill',
  short_answer: 'teacher.kb_qtype_short',
  written: 'teacher.kb_qtype_written',
  concept: 'teacher.kb_qtype_concept',
};

/** Null for a type that this app doesn't know. */
export const kpDetailTypeKey = (type: string): TextKey | null => typeKeys[type.trim()] ?? null;

const isUrgent = (reasons: FollowupRow['reasons']) =>
  reasons.some(({ code }) => code === 'pending_exams' || code === 'low_streak');

export const followupAvatarLevel = ({ reasons }: Pick<FollowupRow, 'reasons'>): 'err' | 'warn' =>
  isUrgent(reasons) ? 'err' : 'warn';

/** Why to talk to a student. Where silence is all there is, their worst point says more. */
export function followupChips({ reasons }: Pick<FollowupRow, 'reasons'>, worst?: KpTop1): DisplayChip[] {
  const urgent = isUrgent(reasons);
  return reasons.map(({ code, n }): DisplayChip => {
    switch (code) {
      case 'pending_exams':
        return { key: 'teacher.kb_fu_pending', params: { n }, level: 'urg' };
      case 'low_streak':
        return { key: 'teacher.kb_fu_low', params: { n }, level: 'urg' };
      case 'inactive':
        if (!urgent && worst && worst.err > 0) return { ...pointChip(worst), level: 'warnc' };
        return { key: 'teacher.kb_fu_inactive', params: { n }, level: urgent ? 'urg' : 'warnc' };
      default:
        return { key: 'teacher.kb_fu_other', params: { n }, level: 'warnc' };
    }
  });
}

/** A student's worst point. */
export const pointChip = ({ label, err, total }: KpTop1): DisplayChip => ({
  key: 'teacher.kb_fu_kp',
  params: { label, err, total },
  level: 'urg',
});

const errorKeys: Partial<Record<string, TextKey>> = {
  class_not_found: 'teacher.err_kb_class_not_found',
  not_your_student: 'teacher.err_not_your_student',
  teacher_disabled: 'teacher.err_teacher_disabled',
  bad_sort: 'teacher.err_kb_bad_sort',
  bad_kp: 'teacher.err_kb_bad_kp',
};

/** Why something of the board failed: `otherwise` where the server gave no code. */
export function boardErrorText(
  t: Translate,
  error: Error,
  otherwise: TextKey = 'common.load_failed',
): string {
  const code = error instanceof RequestError ? error.code.trim() : '';
  return t(code ? (errorKeys[code] ?? 'teacher.err_generic') : otherwise);
}
