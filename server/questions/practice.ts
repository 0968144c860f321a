/*
 * Schedules notebook questions for review and records how each review went. The queue hands out an
 * entry with its schedule, whose version the app sends back with a rating; the rating sets the
 * next rest and raises the version. Schedules and reviews live inside `addPractice`, beside the
 * bank rather than in it, and the routes share them.
 */
import { z } from 'zod';

import { readBody, Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import { findQuestion, questionAnswer, questionBankOf, type QuestionEntry } from '.';

/** When a question is asked again. Every review makes a new version. */
interface Schedule {
  version: number;
  /** Unix seconds. */
  due_at: number;
  /** How many days it rested the last time. */
  days: number;
}

const day = 86_400;
const now = () => Date.now() / 1000;

const ratings = ['again', 'hard', 'good', 'easy'] as const;
type Rating = (typeof ratings)[number];

/** How many days a question rests, from those of the last time. */
const nextRest: Record<Rating, (days: number) => number> = {
  // A first review starts from 0 days, so the lower bounds decide: 1, 1, 3 or 7 days. Later the
  // last rest counts: after 6 days, hard gives 6, good 12 and easy 18.
  again: () => 1,
  hard: (days) => Math.max(1, days),
  good: (days) => Math.max(3, days * 2),
  easy: (days) => Math.max(7, days * 3),
};

const review = z.object({
  request_id: z.string().min(1),
  version: z.int(),
  rating: z.enum(ratings),
  answer: z.string().max(20_000),
  self_report: z.boolean(),
});

interface SavedReview {
  by: number;
  at: number;
  answer: { due_at: number; rating: Rating };
}

/** Spaced reviews of the question notebook: what was answered wrongly comes back the next day. */
export function addPractice(app: App, world: World) {
  const path = '/api/question-notebook/practice';
  // Keyed by the entry object itself, so a deleted question's schedule can go with it.
  const schedules = new WeakMap<QuestionEntry, Schedule>();
  const reviews = new Map<string, SavedReview>();

  // The first call for an entry stores a schedule due one day after its creation. Version 1 thus
  // means not yet reviewed, which `scheduledOf` relies on to leave out right answers nobody has
  // practised.
  function scheduleOf(entry: QuestionEntry): Schedule {
    const known = schedules.get(entry) ?? { version: 1, due_at: entry.created_at + day, days: 0 };
    schedules.set(entry, known);
    return known;
  }

  /** Wrong answers, and whatever was practised since, the longest due first. */
  const scheduledOf = (c: Call) =>
    questionBankOf(c, world)
      .entries.filter((entry) => !entry.is_correct || scheduleOf(entry).version > 1)
      .toSorted((one, other) => scheduleOf(one).due_at - scheduleOf(other).due_at);

  const isDue = (entry: QuestionEntry) => scheduleOf(entry).due_at <= now();

  const answerOf = (c: Call, entry: QuestionEntry) => ({
    entry: questionAnswer(questionBankOf(c, world), entry),
    state: scheduleOf(entry),
  });

  const findEntry = (c: Call) => findQuestion(questionBankOf(c, world), c.req.param('id'));

  app.get(`${path}/summary`, (c) => {
    const timeZone = c.req.query('timezone') ?? 'UTC';
    // This locale writes the year first, then month and day, so dates compare correctly as text. A
    // question due earlier today is due but not yet overdue.
    const dayOf = (seconds: number) => new Date(seconds * 1000).toLocaleDateString('en-CA', { timeZone });
    const scheduled = scheduledOf(c);
    const due = scheduled.filter(isDue);
    // The list is sorted by due time, so the first one not due is the soonest to come.
    const next = scheduled.find((entry) => !isDue(entry));
    const ownReviews = [...reviews.values()].filter(({ by }) => by === c.var.person.user_id);
    return c.json({
      due: due.length,
      overdue: due.filter((entry) => dayOf(scheduleOf(entry).due_at) < dayOf(now())).length,
      reviewed_today: ownReviews.filter(({ at }) => dayOf(at) === dayOf(now())).length,
      total: scheduled.length,
      next_due_at: next ? scheduleOf(next).due_at : null,
    });
  });

  app.get(`${path}/queue`, (c) => {
    // Without a category_id this is NaN, which stands for no filter.
    const set = Number(c.req.query('category_id') ?? NaN);
    const due = scheduledOf(c).filter(
      (entry) => isDue(entry) && (Number.isNaN(set) || entry.category_ids.includes(set)),
    );
    return c.json(due.slice(0, 20).map((entry) => answerOf(c, entry)));
  });

  app.get(`${path}/questions/:id`, (c) => c.json(answerOf(c, findEntry(c))));

  app.post(`${path}/questions/:id/check`, async (c) => {
    const { answer } = await readBody(c, z.object({ answer: z.string() }));
    // Only judges: neither the entry nor its schedule changes until a review is sent.
    return c.json({ correct: judge(findEntry(c), answer) });
  });

  app.post(`${path}/questions/:id/review`, async (c) => {
    const entry = findEntry(c);
    const sent = await readBody(c, review);
    const by = c.var.person.user_id;
    const key = `${by} ${sent.request_id}`;
    const known = reviews.get(key);
    // A repeated request gets its first answer back. This must come before the version check,
    // since the first try has already raised the version and the repeat would be refused.
    if (known) return c.json(known.answer);

    const { version, days: rested } = scheduleOf(entry);
    if (sent.version !== version) {
      throw new Refusal(409, ['This question was reviewed elsewhere meanwhile', '这道题已在别处温故过']);
    }
    const days = nextRest[sent.rating](rested);
    const due_at = now() + days * day;
    schedules.set(entry, { version: version + 1, due_at, days });
    // A rating of again or hard reopens a question that was resolved before.
    entry.resolved = sent.rating === 'good' || sent.rating === 'easy';
    const answer = { due_at, rating: sent.rating };
    reviews.set(key, { by, at: now(), answer });
    return c.json(answer);
  });

  app.get(`${path}/analytics`, (c) => {
    const since = now() - Number(c.req.query('days') ?? 30) * day;
    const counted = [...reviews.values()].filter(({ by, at }) => by === c.var.person.user_id && at >= since);
    return c.json({ reviews: counted.length });
  });
}

/** Free answers in words of one's own are left to the person, and so is an answer that was only thought. */
function judge({ options, correct_answer }: QuestionEntry, answer: string): boolean | null {
  // Spaces, dollar signs and capitals do not count: `$x = 8$` and `X=8` both become `x=8`.
  const plain = (text: string) => text.replace(/[\s$]/g, '').toLowerCase();
  if (!plain(answer)) return null;
  if (plain(answer) === plain(correct_answer)) return true;
  // A mismatch is surely wrong only where the answers are fixed, by options or true and false.
  // Otherwise null leaves the verdict open.
  return Object.keys(options).length > 0 || ['true', 'false'].includes(correct_answer) ? false : null;
}
