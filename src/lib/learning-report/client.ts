/*
 * Reads a student's report for one month and has a commentary on it written, both by the days of
 * the device's time zone. A report is rebuilt field by field in toReport, so callers get the
 * declared shape and not the raw answer. The commentary comes back as bare text, which
 * useGenerateCommentary puts into the report that is already cached.
 */
import type { Language } from '@/i18n';
import { eachOf, first, list, number, record, requestJson, text } from '@/lib/http';
import { deviceTimezone } from '@/lib/time';

/** What a student did in one month. */
export interface MonthlyLearningReport {
  summary: {
    study_days: number;
    total_minutes: number;
    total_turns: number;
    /** In percent. */
    accuracy_pct: number | null;
    questions: number;
    attempts: number;
    new_mistakes: number;
    reviews: number;
    /** Against the month before, in percentage points. */
    accuracy_delta_pp: number | null;
  };
  /** `date` is "2026-03-01". */
  days: { date: string; minutes: number }[];
  /**
   * toParams gives each a numeric `count` besides its texts, taken from `count`, `days` or
   * `minutes`: params of { days: 5 } get a `count` of 5.
   */
  insights: ReportInsight[];
  plans: { path_id: string; title: string; pct: number; done: number; total: number }[];
  weak: { label: string; err: number; total: number }[];
  commentary: ReportCommentary | null;
}

/** Something worth telling, such as the longest streak. */
export interface ReportInsight {
  kind: string;
  /** What its text needs. */
  params: Record<string, string | number>;
}

/**
 * A newly written one is stamped by useGenerateCommentary with the phone's clock, divided by 1000
 * to stay in seconds.
 */
export interface ReportCommentary {
  content: string;
  /** Unix seconds, 0 where unknown. */
  updated_at: number;
}

/** `month` counts from 1. */
export interface ReportMonth {
  /**
   * Year, month and language together form the cache key of a report, so each language has its
   * own.
   */
  year: number;
  month: number;
  lang: Language;
}

export async function fetchMonthly({ year, month, lang }: ReportMonth): Promise<MonthlyLearningReport> {
  // The month is padded to two digits here, March being "03", whereas generateCommentary sends the
  // plain number 3.
  const query = { year, month: String(month).padStart(2, '0'), timezone: deviceTimezone(), lang };
  return toReport(await requestJson('/api/learning-report/monthly', { query }));
}

/** `force` writes anew what is there already. A month without activity is refused with the code "no_data". */
export async function generateCommentary(month: ReportMonth, force: boolean): Promise<string> {
  // Within this function `number` is the month and hides the imported helper of that name.
  const { year, month: number, lang } = month;
  const body = { year, month: number, timezone: deviceTimezone(), lang, force };
  const answer = record(await requestJson('/api/learning-report/monthly/commentary', { body }));
  const content = text(answer.content);
  // A blank text has to fail, or it would replace the commentary in the cached report.
  if (!content.trim()) throw new Error('The answer has no commentary');
  return content;
}

function toReport(answer: unknown): MonthlyLearningReport {
  const report = record(answer);
  const summary = record(report.summary);
  // A commentary without content becomes null in the report, so nobody has to check for an empty
  // one.
  const commentary = record(report.commentary);
  return {
    summary: {
      study_days: number(summary.study_days),
      total_minutes: number(summary.total_minutes),
      total_turns: number(summary.total_turns),
      accuracy_pct: number(summary.accuracy_pct, null),
      questions: number(summary.questions),
      attempts: number(summary.attempts),
      new_mistakes: number(summary.new_mistakes),
      reviews: number(summary.reviews),
      accuracy_delta_pp: number(summary.accuracy_delta_pp, null),
    },
    days: list(report.days)
      .map(record)
      .map(({ date, minutes }) => ({ date: text(date), minutes: number(minutes) })),
    insights: list(report.insights)
      .map(record)
      .map(({ kind, params }) => ({ kind: text(kind), params: toParams(params) })),
    plans: list(report.plans)
      .map(record)
      .map(({ path_id, title, pct, done, total }) => ({
        path_id: text(path_id),
        title: text(title),
        pct: number(pct),
        done: number(done),
        total: number(total),
      })),
    weak: list(report.weak)
      .map(record)
      .map(({ label, err, total }) => ({ label: text(label), err: number(err), total: number(total) })),
    commentary: text(commentary.content)
      ? { content: text(commentary.content), updated_at: number(commentary.updated_at) }
      : null,
  };
}

/** All are texts but `count`, a number by which the singular is chosen. */
const toParams = (params: unknown) => ({
  ...eachOf(params, text),
  count: number(first(record(params), 'count', 'days', 'minutes')),
});
