/*
 * Works out a monthly report for a student from minutes, answers, mistakes, plans and marks, and
 * composes a short commentary from fixed sentences. Both routes go through `reportOf`: GET sends
 * the whole report with the stored commentary or null, while POST uses the summary and weak points
 * to write one. Commentaries are held in a map inside `addLearningReport`, so they are gone when
 * the process ends.
 */
import { z } from 'zod';

import { readBody, Refusal, type App, type Call } from './requests';
import {
  answersOf,
  judgedMarks,
  notebookOf,
  pctRight,
  percentOf,
  plansOf,
  turnsIn,
  weakPoints,
} from './school/reports';
import { pupilOf, type Pupil } from './school/school';
import type { World } from './world';

const dayLength = 86_400_000;

/**
 * Query values arrive as strings, hence the coercion; `month` counts from 1, unlike the months of
 * `Date.UTC`.
 */
const monthAsked = { year: z.coerce.number().int(), month: z.coerce.number().int().min(1).max(12) };
const reading = z.object({ ...monthAsked, timezone: z.string().min(1), lang: z.enum(['en', 'zh']) });
const writing = reading.extend({ force: z.boolean() });
type Asked = z.infer<typeof reading>;

/** What a student did in a month, and what the AI says to it. */
export function addLearningReport(app: App, world: World) {
  const commentaries = new Map<string, { content: string; updated_at: number }>();
  // The language is part of the key, so each language has its own commentary. The timezone is not,
  // so changing it finds the same one.
  const keyOf = (c: Call, { year, month, lang }: Asked) => [c.var.person.user_id, year, month, lang].join();

  app.get('/api/learning-report/monthly', (c) => {
    const asked = reading.parse(c.req.query());
    const commentary = commentaries.get(keyOf(c, asked)) ?? null;
    return c.json({ ...reportOf(world, pupilOf(world, c.var.person), asked), commentary });
  });

  app.post('/api/learning-report/monthly/commentary', async (c) => {
    const asked = await readBody(c, writing);
    const { summary, weak } = reportOf(world, pupilOf(world, c.var.person), asked);
    if (!summary.total_turns && !summary.attempts) {
      throw new Refusal(409, ['Nothing was learned in this month', '本月没有学习数据'], { code: 'no_data' });
    }
    const known = commentaries.get(keyOf(c, asked));
    // A stored commentary is sent again unless `force` is set. When forced, the new text replaces
    // it and gains the extra sentence below, which a first commentary lacks.
    if (known && !asked.force) return c.json(known);
    const written = {
      content: comment(asked.lang, summary.study_days, weak[0]),
      updated_at: Date.now() / 1000,
    };
    if (known)
      written.content += asked.lang === 'en' ? ' Learning is a habit by now.' : '学习已经成了你的习惯。';
    commentaries.set(keyOf(c, asked), written);
    return c.json(written);
  });
}

function comment(lang: Asked['lang'], days: number, weak?: { label: string }): string {
  if (lang === 'en') {
    return `You learned on ${days} days. ${weak ? `Next, go over “${weak.label}” once more, step by step.` : 'Keep going!'}`;
  }
  return `这个月你学习了 ${days} 天。${weak ? `接下来再复习一遍「${weak.label}」，一步一步来。` : '继续加油！'}`;
}

function reportOf(world: World, pupil: Pupil, { year, month, timezone }: Asked) {
  const dateOf = (time: number) => new Intl.DateTimeFormat('en-CA', { timeZone: timezone }).format(time);
  // The `en-CA` format gives dates like 2024-03-09, which `Date.parse` reads as midnight UTC.
  // Distances to the days below are then whole numbers, with no shift from summer time.
  const today = Date.parse(dateOf(Date.now()));

  /** `monthsBefore` looks further back. */
  function monthOf(monthsBefore: number) {
    // `Date.UTC` carries months below 0 into the year before: for January 2024 and one month back,
    // month -1 is December 2023. The length is the distance to the next first of the month, here
    // 31 days.
    const first = Date.UTC(year, month - 1 - monthsBefore, 1);
    const length = (Date.UTC(year, month - monthsBefore, 1) - first) / dayLength;
    // `pupil.minutes` is indexed by days before today, with today at 0. Days still to come give a
    // negative index and days beyond the record find nothing; both count as 0 minutes.
    const days = Array.from({ length }, (_, index) => {
      const day = first + index * dayLength;
      return {
        date: new Date(day).toISOString().slice(0, 10),
        minutes: pupil.minutes[(today - day) / dayLength] ?? 0,
      };
    });
    // `at` is in seconds. The first seven characters, year and month, are compared, so an answer
    // near midnight falls in the month it had in the asked timezone.
    const isIn = ({ at }: { at: number }) =>
      dateOf(at * 1000).slice(0, 7) === new Date(first).toISOString().slice(0, 7);
    const total = days.reduce((sum, { minutes }) => sum + minutes, 0);
    const answers = answersOf(world, pupil).filter(isIn);
    return { days, isIn, total, answers, accuracy: pctRight(answers) };
  }

  const { days, isIn, total, answers, accuracy } = monthOf(0);
  const before = monthOf(1);
  const delta = accuracy === null || before.accuracy === null ? null : accuracy - before.accuracy;
  const mistakes = notebookOf(world, pupil).filter(({ is_correct }) => !is_correct);
  const unresolved = mistakes.filter(({ resolved }) => !resolved).length;
  const plans = plansOf(world, pupil).map((plan) => ({ ...plan, pct: percentOf(plan) }));
  const weak = weakPoints(judgedMarks(world, pupil).filter(isIn));
  // The strict comparison keeps the earliest of equal days. No start value is needed, as a month
  // is never empty.
  const peak = days.reduce((best, day) => (day.minutes > best.minutes ? day : best));
  // In percent of the month before: 150 minutes after 120 gives 25, and 90 gives -25. With nothing
  // before it stays 0, which avoids a division by zero and drops the insight, since
  // `filter(Boolean)` removes 0 and null.
  const change = before.total && Math.round((100 * (total - before.total)) / before.total);
  const sumOf = (part: 'done' | 'total') => plans.reduce((sum, plan) => sum + plan[part], 0);

  return {
    summary: {
      study_days: days.filter(({ minutes }) => minutes > 0).length,
      total_minutes: total,
      total_turns: turnsIn(total),
      accuracy_pct: accuracy,
      questions: answers.length,
      attempts: answers.length,
      new_mistakes: answers.filter(({ isRight }) => !isRight).length,
      reviews: mistakes.length - unresolved,
      accuracy_delta_pp: delta,
    },
    days,
    insights: [
      total > 0 && { kind: 'streak', params: { days: longestStreak(days) } },
      total > 0 && { kind: 'peak_day', params: peak },
      total > 0 && !before.total && { kind: 'first_active_month', params: { minutes: total } },
      change && {
        kind: 'minutes_vs_prev',
        params: { direction: change > 0 ? 'up' : 'down', pct: Math.abs(change) },
      },
      delta && {
        kind: delta > 0 ? 'accuracy_up' : 'accuracy_down',
        params: { pct: accuracy, delta_pp: Math.abs(delta) },
      },
      weak[0] && { kind: 'weak_top', params: weak[0] },
      unresolved > 0 && { kind: 'unresolved', params: { count: unresolved } },
      plans.length > 0 && {
        kind: 'plans',
        params: { count: plans.length, done: sumOf('done'), total: sumOf('total') },
      },
    ].filter(Boolean),
    plans,
    weak,
  };
}

/**
 * Active days become `x` and idle ones blanks, so splitting at the blanks leaves the runs: 10, 20,
 * 0, 5 minutes give `xx x` and the answer 2. Idle days alone leave empty strings and give 0.
 */
function longestStreak(days: { minutes: number }[]): number {
  const streaks = days
    .map(({ minutes }) => (minutes > 0 ? 'x' : ' '))
    .join('')
    .split(' ');
  return Math.max(...streaks.map(({ length }) => length));
}
