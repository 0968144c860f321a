/*
 * Fetches the report on one student and brings its four parts into fixed shapes.
 * fetchStudentReport splits the answer and gives each part to its own function, so a part that is
 * absent becomes null without touching the others. Inside a part, missing figures become null
 * where "unknown" matters and a plain default elsewhere. Progress of plans is worked out by the
 * same toProgress as in the overview, so both show the same percentage.
 */
import { first, list, number, record, requestJson, segment, text, type Json } from '@/lib/http';
import { readTime } from '@/lib/time';

import { toProgress, type PlanProgress } from './overview';

/** How one student learned in the last days. A part is null where the server has nothing on it. */
export interface StudentReport {
  activity: ReportActivity | null;
  plans: ReportPlan[] | null;
  wrongbook: ReportWrongbook | null;
  assignments: ReportAssignments | null;
}

export interface ReportActivity {
  /** One bar a day, the oldest first. */
  days: { label: string; value: number }[];
  activeDays: number | null;
  turns: number | null;
  minutes: number | null;
}

export interface ReportPlan extends PlanProgress {
  path_id: string;
  title: string;
  /**
   * Also true where the server sends only `assigned_from`.
   */
  fromTeacher: boolean;
  /** Who gave the plan, where the server names them. */
  assignedFrom: string | null;
  current_stage: string;
  /** In seconds. */
  updatedAt: number;
  modules: { name: string; done: number; total: number; kps: ReportPoint[] }[];
}

export interface ReportPoint {
  name: string;
  mastered: boolean;
  pct: number;
}

export interface ReportWrongbook {
  accuracyPct: number | null;
  prevAccuracyPct: number | null;
  deltaPp: number | null;
  /**
   * 0 where the server sends no number, while the accuracy above stays null.
   */
  attempts: number;
  unresolved: number;
  repeated: number;
  /** `rate` is the share of wrong answers, from 0 to 1. */
  weak: { label: string; source: string; err: number; total: number; rate: number }[];
}

/** How a student gets on with what their teachers gave them. */
export interface ReportAssignments {
  items: ReportAssignment[];
  /** How many are still going on. */
  totalActive: number;
}

export interface ReportAssignment {
  path_id: string;
  title: string;
  /** In seconds. */
  assigned_at: number;
  /**
   * Unlike in a plan, progress is passed on as the server gives it, so these three can be null and
   * `pct` isn't worked out here.
   */
  done: number | null;
  total: number | null;
  pct: number | null;
  status: 'in_progress' | 'stalled' | 'completed';
}

export async function fetchStudentReport(studentId: string, days: number): Promise<StudentReport> {
  const path = `/api/teacher/reports/students/${segment(studentId)}`;
  const { activity, wrongbook, assignments, ...answer } = record(
    await requestJson(path, { query: { days } }),
  );
  // The plans may be a list or an object that holds one. Anything else ends as null below, which
  // keeps "nothing known" apart from an empty list.
  const plans = Array.isArray(answer.plans) ? answer.plans : record(answer.plans).plans;
  return {
    activity: activity ? toActivity(activity) : null,
    plans: Array.isArray(plans) ? plans.map(toPlan) : null,
    wrongbook: wrongbook ? toWrongbook(wrongbook) : null,
    assignments: normalizeAssignments(assignments),
  };
}

export function toActivity(block: unknown): ReportActivity | null {
  const source = record(block);
  // The block may itself be the list of days; the totals are then missing and are made up from the
  // days. A day with a label stays even at 0, so that the chart keeps its gap, but an entry with
  // neither label nor turns is dropped.
  const days = list(block, 'days', 'by_day', 'daily')
    .map(toDay)
    .filter(({ label, value }) => label || value > 0);
  const activeDays = number(first(source, 'active_days', 'activeDays'), null);
  const minutes = number(first(source, 'minutes', 'total_minutes', 'duration_minutes'), null);
  // A count of active days that is 0 or missing gives way to the number of listed days; with none
  // listed, the last operand brings back the 0 or null. For turns, a 0 from the server stands, and
  // only a missing number is replaced by the sum.
  const activity = {
    days,
    activeDays: activeDays || days.length || activeDays,
    turns: number(first(source, 'turns', 'total_turns'), null) ?? sum(days),
    minutes: minutes === null ? null : Math.round(minutes),
  };
  // Minutes alone are not enough: `{ total_minutes: 12.5 }` gives null.
  return activity.activeDays === null && activity.turns === null ? null : activity;
}

function toDay(value: unknown): { label: string; value: number } {
  const day = record(value);
  const date = first(day, 'date', 'day', 'label', 'ts');
  // What can't be read as a time, such as 'Mon', serves as the label itself.
  return { label: dayLabel(date) ?? text(date), value: number(first(day, 'turns', 'count', 'value')) };
}

/** Month and day. */
function dayLabel(date: unknown): string | undefined {
  const time = readTime(date);
  // getMonth counts from 0, hence the 1: 7 March gives '3-7', in the time zone of the device.
  return time ? `${time.getMonth() + 1}-${time.getDate()}` : undefined;
}

/**
 * Null for an empty list, as a sum of 0 would claim that the student asked nothing.
 */
const sum = (days: { value: number }[]) =>
  days.length ? days.reduce((total, { value }) => total + value, 0) : null;

function toPlan(value: unknown): ReportPlan {
  // `pct` comes from toProgress, so a percentage sent along with the plan is not used.
  const plan = record(value);
  return {
    path_id: text(first(plan, 'path_id', 'id')),
    title: text(first(plan, 'title', 'name'), '—'),
    ...toProgress(plan),
    fromTeacher: plan.from_teacher === true || Boolean(plan.assigned_from),
    assignedFrom: text(plan.assigned_from) || null,
    current_stage: text(plan.current_stage),
    updatedAt: number(plan.updated_at),
    modules: list(plan.modules)
      .map(record)
      .map((module) => ({
        name: text(module.name),
        done: number(module.done),
        total: number(module.total),
        kps: list(module.kps).map(record).map(toPoint),
      })),
  };
}

/**
 * Only a real `true` counts as mastered; 1 or 'true' doesn't.
 */
const toPoint = ({ name, mastered, pct }: Json): ReportPoint => ({
  name: text(name, '—'),
  mastered: mastered === true,
  pct: number(pct),
});

function toWrongbook(block: unknown): ReportWrongbook {
  // The figures may lie one level deeper, under the same name; otherwise the block itself is read.
  const book = record(record(block).wrongbook ?? block);
  return {
    accuracyPct: number(book.accuracy_pct, null),
    prevAccuracyPct: number(book.prev_accuracy_pct, null),
    deltaPp: number(book.delta_pp, null),
    attempts: number(book.attempts),
    unresolved: number(book.unresolved),
    repeated: number(book.repeated),
    weak: list(book.weak)
      .map(record)
      .map((point) => {
        const err = number(point.err);
        const total = number(point.total);
        // 3 wrong of 4 give 0.75. Without any answers the rate is 0, as the division would give
        // NaN.
        return {
          label: text(point.label),
          source: text(point.source),
          err,
          total,
          rate: total > 0 ? err / total : 0,
        };
      }),
  };
}

/** Null where the server has nothing on it. */
export function normalizeAssignments(block: unknown): ReportAssignments | null {
  // An empty list gets past this check and gives a report with no items.
  if (block === undefined || block === null) return null;
  const items = list(block, 'items').map(record).map(toReportAssignment);
  // A `total_active` of 0 is kept; only where it is missing does the number of items take its
  // place.
  return { items, totalActive: number(first(record(block), 'total_active') ?? items.length) };
}

/**
 * The status is the server's word and isn't worked out from times, as the overview does for its
 * flags. Unknown values are taken as 'in_progress'.
 */
const toReportAssignment = (item: Json): ReportAssignment => ({
  path_id: text(item.path_id),
  title: text(item.title, '—'),
  assigned_at: number(item.assigned_at),
  done: number(item.done, null),
  total: number(item.total, null),
  pct: number(item.pct, null),
  status: item.status === 'stalled' || item.status === 'completed' ? item.status : 'in_progress',
});
