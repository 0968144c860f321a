import type { TextKey, Translate } from '@/i18n';
import { count, list, number, oneOf, record, requestJson, segment, text } from '@/lib/http';
import { clockText, dateText, dayText } from '@/lib/time';

import type { DisplayLevel } from './chips';
import { KANBAN_PREFIX, kanbanWindowDays } from './classBoard';

export const SUMMARY_STATUSES = ['none', 'ok', 'empty', 'ai_failed'] as const;

/** What an AI makes of the last days of a student's learning, for their teacher. */
export interface SummaryView {
  windowDays: number;
  /** "empty" where there was nothing to sum up. */
  status: (typeof SUMMARY_STATUSES)[number];
  /** Only with the status "ok". */
  digest: SummaryDigest | null;
  classId: number | null;
  /** In Unix seconds. */
  generatedAt: number | null;
  /** Seconds since then. */
  ageS: number | null;
  fresh: boolean;
  /** Another one is being written. */
  regenerating: boolean;
}

export interface SummaryDigest {
  mastered: string[];
  stuck: string[];
  /** The rhythm of learning. */
  pace: string;
  subjects: string[];
}

const pathOf = (studentId: string) => `${KANBAN_PREFIX}/students/${segment(studentId)}/summary`;

export const fetchStudentSummary = async (studentId: string, days: number): Promise<SummaryView> =>
  normalizeSummaryView(await requestJson(pathOf(studentId), { query: { days: kanbanWindowDays(days) } }));

/** Has a new digest written. The answer is the old one, until that is done. */
export const regenerateStudentSummary = async (studentId: string, days: number): Promise<SummaryView> =>
  normalizeSummaryView(
    await requestJson(pathOf(studentId), { method: 'POST', query: { days: kanbanWindowDays(days) } }),
  );

export function normalizeSummaryView(body: unknown): SummaryView {
  const answer = record(body);
  const status = oneOf(text(answer.status).trim(), SUMMARY_STATUSES, 'none');
  const hasDigest = status === 'ok' && typeof answer.digest === 'object' && answer.digest !== null;
  return {
    windowDays: count(answer.window_days, 7),
    status,
    digest: hasDigest ? toDigest(answer.digest) : null,
    classId: number(answer.class_id, null),
    generatedAt: number(answer.generated_at, null),
    ageS: number(answer.age_s, null),
    fresh: answer.fresh === true,
    regenerating: answer.regenerating === true,
  };
}

function toDigest(value: unknown): SummaryDigest {
  const { mastered, stuck, pace, subjects } = record(value);
  const texts = (items: unknown) =>
    list(items)
      .map((item) => text(item).trim())
      .filter(Boolean);
  return {
    mastered: texts(mastered),
    stuck: texts(stuck),
    pace: text(pace).trim(),
    subjects: texts(subjects),
  };
}

/** A word on the state of the digest. */
export function summaryBadge({ status, fresh }: SummaryView): { key: TextKey; level: DisplayLevel } {
  if (status === 'ai_failed') return { key: 'teacher.kb_smry_failed', level: 'err' };
  if (status === 'none') return { key: 'teacher.kb_smry_none', level: 'muted' };
  const level = fresh ? 'done' : 'warn';
  if (status === 'empty') return { key: 'teacher.kb_smry_empty', level };
  return { key: fresh ? 'teacher.kb_smry_ready' : 'teacher.kb_smry_stale', level };
}

/** When the digest was written, or why there is none. `now` is in milliseconds. */
export function summaryText(t: Translate, view: SummaryView, now: number): string {
  if (view.generatedAt === null) return t(summaryBadge(view).key);
  const written = new Date(view.generatedAt * 1000);
  if (dayText(written) === dayText(new Date(now))) return `${t('teacher.due_today')} ${clockText(written)}`;
  return dateText(t, 'teacher.date_md', written, now);
}

export const SUMMARY_POLL_INTERVAL_MS = 2500;
export const SUMMARY_POLL_MAX_ATTEMPTS = 24;

/** When to ask again while a digest is being written, after so many questions; null ends it. */
export const nextPollMs = ({ regenerating }: SummaryView, polls: number): number | null =>
  regenerating && polls < SUMMARY_POLL_MAX_ATTEMPTS ? SUMMARY_POLL_INTERVAL_MS : null;
