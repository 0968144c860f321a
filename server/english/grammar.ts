/*
 * Teaches grammar from a fixed list of topics, points and questions, and keeps each person's
 * answers to work out what is known and what to repeat. An answer is appended as an attempt with
 * the time it falls due again, and attempts are not changed afterwards. Point states, the review
 * list and the figures are worked out anew from them when asked for, mostly through latestOf,
 * which takes the last attempt at each question and so relies on their order. addGrammar returns a
 * function that gives its caller one person's figures from the same attempts.
 */
import { z } from 'zod';

import { inLanguage, nowSeconds, readBody, Refusal, type App, type Call, type TextPair } from '../requests';

interface Question {
  stem: string;
  /** Without them the answer is typed. */
  options?: string[];
  /**
   * Compared without regard to case and outer spaces. With options it must equal one of them. It
   * goes out in the reply to an answer, not with the question.
   */
  key: string;
}

interface Point {
  /**
   * Unique over all topics, not just within its own, since findPoint searches them together and
   * attempts name no topic.
   */
  id: number;
  title: TextPair;
  explanation: {
    intro: TextPair;
    formula?: string;
    rules: TextPair[];
    common_errors?: TextPair[];
    examples: string[];
  };
  /**
   * Attempts refer to these by index, so a change of order would tie old answers to other
   * questions.
   */
  questions: Question[];
}

interface Topic {
  id: number;
  slug: string;
  title: TextPair;
  points: Point[];
}

const topics: readonly Topic[] = [
  {
    id: 1,
    slug: 'tenses',
    title: ['Tenses', '时态'],
    points: [
      {
        id: 1,
        title: ['Present perfect', '现在完成时'],
        explanation: {
          intro: [
            'It links the past to now: something happened, and its result still matters.',
            '它把过去和现在连在一起：事情已经发生，结果对现在仍有影响。',
          ],
          formula: 'have / has + past participle',
          rules: [
            ['Use “has” after he, she and it.', '主语是 he、she、it 时用 has。'],
            [
              'It goes with already, yet, ever, never, for and since.',
              '常与 already、yet、ever、never、for、since 连用。',
            ],
          ],
          common_errors: [
            [
              '“I have seen him yesterday.” A time that is over needs the past simple.',
              '“I have seen him yesterday.” 有明确的过去时间时，要用一般过去时。',
            ],
          ],
          examples: ['I have lived here for ten years.', 'Has she finished her homework yet?'],
        },
        questions: [
          {
            stem: 'She ___ in Beijing since 2020.',
            options: ['lives', 'has lived', 'lived', 'is living'],
            key: 'has lived',
          },
          { stem: 'Write the past participle of “write”.', key: 'written' },
          { stem: '___ you ever been to Xi’an?', options: ['Did', 'Have', 'Are', 'Has'], key: 'Have' },
        ],
      },
      {
        id: 2,
        title: ['Past simple', '一般过去时'],
        explanation: {
          intro: ['For what happened at a time that is over.', '表示在过去某个时间发生、已经结束的事情。'],
          rules: [
            [
              'Most verbs end in -ed; some have a form of their own.',
              '多数动词加 -ed，有些动词有不规则形式。',
            ],
          ],
          examples: ['We watched a film last night.'],
        },
        questions: [
          {
            stem: 'They ___ to the museum last Sunday.',
            options: ['go', 'went', 'have gone', 'goes'],
            key: 'went',
          },
        ],
      },
    ],
  },
  {
    id: 2,
    slug: 'clauses',
    title: ['Clauses', '从句'],
    points: [
      {
        id: 3,
        title: ['Relative clauses with who, which and that', '由 who、which、that 引导的定语从句'],
        explanation: {
          intro: ['They say which person or thing is meant.', '用来说明指的是哪个人或哪件事物。'],
          rules: [
            ['“who” is for people, “which” for things.', 'who 指人，which 指物。'],
            ['“that” can stand for both.', 'that 既可指人也可指物。'],
          ],
          examples: ['The girl who sits next to me is from Chengdu.'],
        },
        questions: [
          {
            stem: 'This is the book ___ I told you about.',
            options: ['who', 'which', 'whose', 'where'],
            key: 'which',
          },
        ],
      },
      {
        id: 4,
        title: ['If-clauses', '条件状语从句'],
        explanation: {
          intro: ['For what happens only under a condition.', '表示在某种条件下才会发生的事。'],
          rules: [],
          examples: [],
        },
        questions: [],
      },
    ],
  },
];

const points = topics.flatMap((topic) => topic.points);

interface Attempt {
  point_id: number;
  question_idx: number;
  correct: boolean;
  at: number;
  /** A question that had been answered before. */
  isReview: boolean;
  due_at: number;
}

/** Adds the routes, and gives the way to someone's figures. */
export function addGrammar(app: App) {
  const path = '/api/english/grammar';
  const attempts = new Map<number, Attempt[]>();

  function attemptsOf(userId: number): Attempt[] {
    // User 1001 starts with sample attempts, the others with none. The array is stored at once, so
    // that later pushes to it last.
    const own = attempts.get(userId) ?? (userId === 1001 ? sampleAttempts() : []);
    attempts.set(userId, own);
    return own;
  }

  app.get(`${path}/topics`, (c) =>
    c.json({
      topics: topics.map(({ id, slug, title, points }) => ({
        id,
        slug,
        title: inLanguage(c, title),
        point_count: points.length,
      })),
    }),
  );

  app.get(`${path}/topics/:id/points`, (c) => {
    const topic = topics.find(({ id }) => String(id) === c.req.param('id'));
    const latest = latestOf(attemptsOf(c.var.person.user_id));
    return c.json({
      points: topic?.points.map(({ id, title, questions }) => {
        const own = latest.filter(({ point_id }) => point_id === id);
        // Known means that each question of the point has been answered and its last answer was
        // right. A point without questions passes this test too, but with nothing answered its
        // state is sent as null.
        const isKnown = own.length === questions.length && own.every(({ correct }) => correct);
        // Due comes before known: a point with every answer right still shows review_due once one
        // of them has waited long enough.
        const state = own.some(isDue) ? 'review_due' : isKnown ? 'mastered' : 'learning';
        return {
          id,
          title: inLanguage(c, title),
          started: own.length > 0,
          state: own.length > 0 ? state : null,
        };
      }),
    });
  });

  app.get(`${path}/points/:id`, (c) => {
    const { id, title, explanation, questions } = findPoint(c.req.param('id'));
    const { intro, formula, rules, common_errors = [], examples } = explanation;
    return c.json({
      id,
      title: inLanguage(c, title),
      explanation: {
        intro: inLanguage(c, intro),
        formula,
        rules: rules.map((rule) => inLanguage(c, rule)),
        common_errors: common_errors.map((error) => inLanguage(c, error)),
        examples,
      },
      quiz_items: questions.map(withoutKey),
    });
  });

  app.get(`${path}/review`, (c) => {
    const due = latestOf(attemptsOf(c.var.person.user_id)).filter(isDue);
    return c.json({ items: due.map((attempt) => reviewItem(c, attempt)), overdue_total: due.length });
  });

  const newAnswer = z.object({ point_id: z.int(), question_idx: z.int().min(0), answer: z.string() });
  app.post(`${path}/answer`, async (c) => {
    const { point_id, question_idx, answer } = await readBody(c, newAnswer);
    // An index past the end finds nothing and is refused below; the schema has already stopped
    // negative ones.
    const question = findPoint(point_id).questions[question_idx];
    if (!question) throw new Refusal(404, ['This question no longer exists', '该题目已不存在']);
    const own = attemptsOf(c.var.person.user_id);
    const correct = plain(answer) === plain(question.key);
    // Must be worked out before the push, or the new attempt would find itself and every answer
    // would count as a review.
    const isReview = own.some((each) => each.point_id === point_id && each.question_idx === question_idx);
    const at = nowSeconds();
    // Right answers come back after 3 days, 259,200 seconds, wrong ones after one. Pushing at the
    // end keeps the order that latestOf needs.
    own.push({ point_id, question_idx, correct, at, isReview, due_at: at + (correct ? 3 : 1) * 86_400 });
    return c.json({ correct, answer: question.key });
  });

  return (userId: number) => {
    const own = attemptsOf(userId);
    // Null stands for someone who has not answered anything yet, in place of figures that are all
    // zero.
    if (own.length === 0) return null;
    const latest = latestOf(own);
    // The last 24 hours, not the calendar day.
    const today = own.filter(({ at }) => at > nowSeconds() - 86_400);
    const reviews = today.filter(({ isReview }) => isReview);
    const right = latest.filter(({ correct }) => correct).length;
    // For the samples of user 1001 this gives 2 items in 1 topic, 1 learning and 1 short_term, 2
    // due, and zeros for today, as the attempts are three days old.
    return {
      totals: {
        items: latest.length,
        topics_touched: topics.filter((topic) => isTouched(topic, own)).length,
      },
      stages: { learning: latest.length - right, short_term: right, stable: 0 },
      due: { review_due: latest.filter(isDue).length },
      today: {
        attempts: today.length,
        ok: today.filter(({ correct }) => correct).length,
        reviews: reviews.length,
        reviews_ok: reviews.filter(({ correct }) => correct).length,
      },
    };
  };
}

/**
 * One right and one wrong answer to point 1, due since an hour ago, so the review list starts with
 * two entries. The third question of the point stays unanswered.
 */
const sampleAttempts = (): Attempt[] =>
  [0, 1].map((question_idx) => ({
    point_id: 1,
    question_idx,
    correct: question_idx === 0,
    at: nowSeconds() - 3 * 86_400,
    isReview: false,
    due_at: nowSeconds() - 3600,
  }));

/** The last answer to each question. */
const latestOf = (attempts: Attempt[]): Attempt[] => [
  ...new Map(attempts.map((attempt) => [`${attempt.point_id}-${attempt.question_idx}`, attempt])).values(),
];

const isDue = ({ due_at }: Attempt) => due_at <= nowSeconds();
const isTouched = (topic: Topic, attempts: Attempt[]) =>
  attempts.some(({ point_id }) => topic.points.some(({ id }) => id === point_id));
const plain = (answer: string) => answer.trim().toLowerCase();
/**
 * For typed answers options is undefined, which JSON leaves out, and the client can tell them by
 * that.
 */
const withoutKey = ({ stem, options }: Question) => ({ stem, options });

function reviewItem(c: Call, { point_id, question_idx }: Attempt) {
  const { title, questions } = findPoint(point_id);
  const question = questions[question_idx];
  return {
    point_id,
    question_idx,
    question: question && withoutKey(question),
    point_title: inLanguage(c, title),
  };
}

/**
 * Ids come as numbers from bodies and attempts and as strings from paths, so both sides are
 * compared as strings: 3 and “3” find the same point, “03” finds none.
 */
function findPoint(id: number | string): Point {
  const point = points.find((each) => String(each.id) === String(id));
  if (!point) throw new Refusal(404, ['This grammar point no longer exists', '该知识点已不存在']);
  return point;
}
