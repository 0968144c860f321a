/*
 * Fetches one row per student for the teacher's overview and works out which warnings each row
 * deserves. Answers come in several shapes, so fetchReportOverview finds the rows and sends them
 * through toRow, which settles names and defaults; from then on null means that a figure is
 * unknown. computeRailFlags turns such a row into plain flags, and flagText puts a flag into
 * words. Times in the rows are in seconds, while `now` is passed in milliseconds.
 */
import type { Translate } from '@/i18n';
import { first, list, number, record, requestJson, text, type Json } from '@/lib/http';
import { formatRelative } from '@/lib/time';

/** How one student learned in the last days. */
export interface OverviewRow {
  user_id: string;
  display_name: string;
  active_days: number;
  /** Questions asked of the tutor. */
  turns: number;
  minutes: number;
  /** In seconds; null for someone who has never been active. */
  last_active_ts: number | null;
  silent_days: number | null;
  /** In percentage points, against the same number of days before. */
  accuracy_delta_pp: number | null;
  plans: OverviewPlan[];
}

export interface OverviewPlan extends PlanProgress {
  path_id: string;
  title: string;
  /** In seconds. */
  updated_at: number;
  /** Set where a teacher gave the plan. */
  assigned_from: string | null;
}

export interface PlanProgress {
  done: number;
  total: number;
  /**
   * Rounded to a whole number and not capped, so `done` above `total` gives more than 100.
   */
  pct: number;
}

/** What a teacher should look at: `value` is days of silence, or lost percentage points. */
export type RailFlag =
  | { key: 'silent'; level: 'err' | 'warn'; value: number }
  | { key: 'stalled'; level: 'err' }
  | { key: 'drop'; level: 'warn'; value: number };

/**
 * Both limits are inclusive: silence warns from 3 days on and becomes an error at 7.
 */
const SILENT_WARN_DAYS = 3;
const SILENT_ERR_DAYS = 7;
const STALL_DAYS = 7;
/**
 * Compared with the negated limit, so a change of -10 raises the flag and -9.9 doesn't.
 */
const DROP_PP = 10;

export async function fetchReportOverview(days: number): Promise<OverviewRow[]> {
  const answer = await requestJson('/api/teacher/reports/overview', { query: { days } });
  const { rows, overview, students } = record(answer);
  // The rows may be the answer itself or sit under one of three keys. The first real array wins,
  // so a `rows` that holds an object is passed over in favour of `students`.
  const found = [answer, rows, overview, students].find(Array.isArray);
  return list(found).map(toRow);
}

function toRow(value: unknown): OverviewRow {
  const row = record(value);
  return {
    user_id: text(first(row, 'user_id', 'id')),
    display_name: text(first(row, 'display_name', 'name')),
    active_days: number(row.active_days),
    turns: number(row.turns),
    minutes: number(row.minutes),
    last_active_ts: number(row.last_active_ts, null),
    silent_days: number(row.silent_days, null),
    accuracy_delta_pp: number(row.accuracy_delta_pp, null),
    plans: list(row.plans)
      .map(record)
      .map((plan) => ({
        path_id: text(first(plan, 'path_id', 'id')),
        title: text(first(plan, 'title', 'name')),
        ...toProgress(plan),
        updated_at: number(plan.updated_at),
        assigned_from: text(plan.assigned_from) || null,
      })),
  };
}

export function toProgress(plan: Json): PlanProgress {
  const done = number(first(plan, 'done', 'mastered'));
  const total = number(first(plan, 'total', 'kp_count', 'kp_total'));
  // With 1 of 8 this is 12.5, rounded to 13. The check on `total` keeps a plan without points at 0
  // instead of NaN.
  return { done, total, pct: total > 0 ? Math.round((100 * done) / total) : 0 };
}

/** The most pressing first. `now` is in milliseconds. */
export function computeRailFlags(row: OverviewRow, now: number): RailFlag[] {
  const { silent_days, accuracy_delta_pp, plans } = row;
  // Nothing sorts the flags afterwards, so the order of the checks below is the order that callers
  // get.
  const flags: RailFlag[] = [];
  if (silent_days !== null && silent_days >= SILENT_WARN_DAYS) {
    flags.push({ key: 'silent', level: silent_days >= SILENT_ERR_DAYS ? 'err' : 'warn', value: silent_days });
  }
  // However many plans are stalled, they raise a single flag.
  if (plans.some((plan) => isStalled(plan, now))) flags.push({ key: 'stalled', level: 'err' });
  if (accuracy_delta_pp !== null && accuracy_delta_pp <= -DROP_PP) {
    // The sign is turned because the flag tells of a loss: -12.5 becomes 13. Rounding comes after
    // the check, so it can't lift a smaller loss over the limit.
    flags.push({ key: 'drop', level: 'warn', value: Math.round(-accuracy_delta_pp) });
  }
  return flags;
}

/** When the student learned last. */
export const lastActiveText = (t: Translate, { last_active_ts }: OverviewRow, now: number): string =>
  last_active_ts === null
    ? t('teacher.never_active')
    : `${t('teacher.last_active_label')} ${formatRelative(t, last_active_ts, now) || '—'}`;

export function flagText(t: Translate, flag: RailFlag): string {
  if (flag.key === 'silent') return t('teacher.risk_silent', { n: flag.value });
  return flag.key === 'drop' ? t('teacher.risk_drop', { pp: flag.value }) : t('teacher.risk_stalled');
}

function isStalled({ assigned_from, done, total, updated_at }: OverviewPlan, now: number): boolean {
  const isOpen = assigned_from !== null && done < total;
  // Without the check for 0, a plan with no known time would seem untouched since 1970. `now` is
  // brought down to seconds first, and exactly 7 days already count.
  return isOpen && updated_at > 0 && now / 1000 - updated_at >= STALL_DAYS * 86_400;
}
