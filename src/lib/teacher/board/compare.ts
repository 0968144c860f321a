import { count, number, oneOf, record, records, requestJson, text } from '@/lib/http';

import type { DisplayChip } from './chips';
import { KANBAN_PREFIX, kanbanWindowDays, pointChip, toPoint, type KpTop1 } from './classBoard';

/** By what the students of a class are compared. */
export const COMPARE_SORTS = ['avg', 'submit', 'active', 'weak'] as const;
export type CompareSort = (typeof COMPARE_SORTS)[number];

export interface CompareView {
  classId: number;
  days: number;
  sort: CompareSort;
  /** In the server's order. */
  rows: CompareRow[];
}

/** How one student did in the last days. */
export interface CompareRow {
  userId: string;
  name: string;
  avg: number | null;
  pendingCount: number;
  /** In percent. */
  submitRate: number | null;
  activeDays: number;
  weakTop1: (KpTop1 & { hits: number }) | null;
  /** Wrong answers in the notebook that are still to be corrected, or came more than once. */
  notebookUnresolved: number;
  notebookRepeated: number;
  /** The state of the AI's digest, and how old it is in seconds. */
  summary: { status: string; generatedAt: number | null; ageS: number | null } | null;
}

export async function fetchKanbanCompare(
  classId: number,
  days: number,
  sort: CompareSort,
): Promise<CompareView> {
  const query = { class_id: classId, days: kanbanWindowDays(days), sort };
  const answer = record(await requestJson(`${KANBAN_PREFIX}/compare`, { query }));
  return {
    classId: count(answer.class_id),
    days: count(answer.days, 7),
    sort: oneOf(answer.sort, COMPARE_SORTS, 'avg'),
    rows: records(answer.rows).map((row) => {
      const weakest = toPoint(row.weak_top1);
      return {
        userId: text(row.user_id),
        name: text(row.display_name) || text(row.user_id),
        avg: number(row.avg, null),
        pendingCount: count(row.pending_count),
        submitRate: number(row.submit_rate, null),
        activeDays: count(row.active_days),
        weakTop1: weakest && { ...weakest, hits: count(record(row.weak_top1).hits, weakest.err) },
        notebookUnresolved: count(row.notebook_unresolved),
        notebookRepeated: count(row.notebook_repeated),
        summary: row.summary ? toSummary(row.summary) : null,
      };
    }),
  };
}

function toSummary(value: unknown): CompareRow['summary'] {
  const { status, generated_at, age_s } = record(value);
  return { status: text(status), generatedAt: number(generated_at, null), ageS: number(age_s, null) };
}

/** Null for a student of whom nothing is known in this respect. */
export function compareValue({ avg, submitRate, activeDays, weakTop1 }: CompareRow, sort: CompareSort) {
  return { avg, submit: submitRate, active: activeDays, weak: weakTop1?.err ?? null }[sort];
}

/** How long a student's bar is, in percent: of the days there are, of the most wrong answers of any, or of 100. */
export function compareBarPct(
  row: CompareRow,
  sort: CompareSort,
  { days, mostWrong = 0 }: { days: number; mostWrong?: number },
): number {
  const full = { avg: 100, submit: 100, active: days, weak: mostWrong }[sort];
  if (full <= 0) return 0;
  const percent = Math.round((100 * (compareValue(row, sort) ?? 0)) / full);
  return Math.max(0, Math.min(100, percent));
}

/** To one decimal; without any value, null. */
export function compareStats(rows: readonly CompareRow[], sort: CompareSort) {
  const values = rows.flatMap((row) => compareValue(row, sort) ?? []).sort((one, other) => one - other);
  const [min] = values;
  const max = values.at(-1);
  const lower = values[Math.ceil(values.length / 2) - 1];
  const upper = values[Math.floor(values.length / 2)];
  if (min === undefined || max === undefined || lower === undefined || upper === undefined) return null;
  return { median: toOneDecimal((lower + upper) / 2), min: toOneDecimal(min), max: toOneDecimal(max) };
}

export const toOneDecimal = (value: number) => Math.round(value * 10) / 10;

const digestLasts = 86_400;

/** Whether there is a digest of the student's learning, and a new one. */
export function digestChip({ summary }: Pick<CompareRow, 'summary'>): DisplayChip {
  if (!summary || summary.status === 'none') return { key: 'teacher.kb_smry_none', level: 'muted' };
  if (summary.status === 'ai_failed') return { key: 'teacher.kb_smry_failed', level: 'err' };
  if (summary.status === 'empty') return { key: 'teacher.kb_smry_empty', level: 'done' };
  return summary.ageS !== null && summary.ageS <= digestLasts
    ? { key: 'teacher.kb_smry_ready', level: 'done' }
    : { key: 'teacher.kb_smry_stale', level: 'warn' };
}

/** What a student gets wrong. */
export function mistakeChips(row: Pick<CompareRow, 'weakTop1' | 'notebookUnresolved' | 'notebookRepeated'>) {
  const { weakTop1, notebookUnresolved: unresolved, notebookRepeated: repeated } = row;
  const chips: (DisplayChip | false | null)[] = [
    weakTop1 && pointChip(weakTop1),
    unresolved > 0 && { key: 'teacher.kb_wb_unresolved', params: { n: unresolved }, level: 'warnc' },
    repeated > 0 && { key: 'teacher.kb_wb_repeated', params: { n: repeated }, level: 'warnc' },
  ];
  return chips.filter((chip) => !!chip);
}
