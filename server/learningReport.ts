import { z } from 'zod';

import { inLanguage, readBody, Refusal, type App, type Call } from './requests';

interface Day {
  date: string;
  minutes: number;
}

/** Minutes from Sunday to Saturday. */
const week = [0, 35, 20, 48.5, 0, 62, 90];

/** Everyone has been learning for a hundred days. */
const firstDay = Date.now() - 100 * 86_400_000;

function daysIn(year: number, month: number): Day[] {
  const days = new Date(Date.UTC(year, month, 0)).getUTCDate();
  return Array.from({ length: days }, (_, index) => {
    const day = new Date(Date.UTC(year, month - 1, index + 1));
    const learned = day.getTime() > firstDay && day.getTime() < Date.now();
    return { date: day.toISOString().slice(0, 10), minutes: learned ? (week[day.getUTCDay()] ?? 0) : 0 };
  });
}

/** All figures follow from the minutes. */
function summaryOf(days: Day[]) {
  const active = days.filter(({ minutes }) => minutes > 0);
  const total_minutes = active.reduce((sum, { minutes }) => sum + minutes, 0);
  const questions = Math.round(total_minutes / 10);
  return {
    study_days: active.length,
    total_minutes,
    total_turns: Math.round(total_minutes / 4),
    accuracy_pct: questions ? 60 + active.length : null,
    questions,
    attempts: questions,
    new_mistakes: Math.round(questions / 5),
    reviews: Math.round(questions / 3),
  };
}

function reportOf(c: Call, year: number, month: number) {
  const days = daysIn(year, month);
  const summary = summaryOf(days);
  const before = summaryOf(daysIn(year, month - 1)).accuracy_pct;
  const delta = summary.accuracy_pct === null || before === null ? null : summary.accuracy_pct - before;
  if (!summary.questions) {
    return { summary: { ...summary, accuracy_delta_pp: null }, days, insights: [], plans: [], weak: [] };
  }
  const peak = days.reduce((best, day) => (day.minutes > best.minutes ? day : best));
  const title = inLanguage(c, [
    'Quadratic functions, from the graph to the formula',
    '二次函数：从图像到解析式',
  ]);
  return {
    summary: { ...summary, accuracy_delta_pp: delta },
    days,
    insights: [
      { kind: 'streak', params: { days: 2 } },
      { kind: 'peak_day', params: { date: peak.date, minutes: peak.minutes } },
      { kind: 'unresolved', params: { count: summary.new_mistakes } },
    ],
    plans: [{ path_id: 'path-1', title, pct: 40, done: 8, total: 20 }],
    weak: [{ label: inLanguage(c, ['Vertex form', '顶点式']), err: 3, total: 5 }],
  };
}

const monthAsked = { year: z.coerce.number().int(), month: z.coerce.number().int().min(1).max(12) };
const reading = z.object({ ...monthAsked, timezone: z.string().min(1), lang: z.enum(['en', 'zh']) });
const writing = reading.extend({ force: z.boolean() });

/** What a student did in a month, and what the AI says to it. */
export function addLearningReport(app: App) {
  const commentaries = new Map<string, { content: string; updated_at: number }>();
  const keyOf = (c: Call, { year, month, lang }: z.infer<typeof reading>) =>
    [c.var.person.user_id, year, month, lang].join();

  app.get('/api/learning-report/monthly', (c) => {
    const asked = reading.parse(c.req.query());
    const commentary = commentaries.get(keyOf(c, asked)) ?? null;
    return c.json({ ...reportOf(c, asked.year, asked.month), commentary });
  });

  app.post('/api/learning-report/monthly/commentary', async (c) => {
    const asked = await readBody(c, writing);
    const { summary } = reportOf(c, asked.year, asked.month);
    if (!summary.questions) {
      throw new Refusal(409, ['Nothing was learned in this month', '本月没有学习数据'], { code: 'no_data' });
    }
    const known = commentaries.get(keyOf(c, asked));
    if (known && !asked.force) return c.json(known);
    const { study_days } = summary;
    const content =
      asked.lang === 'en'
        ? `You learned on ${study_days} days${known ? ', and that is a habit by now' : ''}. Next, go over the vertex form once more: $y = a(x - h)^2 + k$.`
        : `这个月你学习了 ${study_days} 天${known ? '，已经养成了习惯' : ''}。接下来再复习一遍顶点式：$y = a(x - h)^2 + k$。`;
    const written = { content, updated_at: Date.now() / 1000 };
    commentaries.set(keyOf(c, asked), written);
    return c.json(written);
  });
}
