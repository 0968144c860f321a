/*
 * Keeps learning paths per person in `world.paths` and serves them over HTTP: drafting an outline,
 * storing it as a path, telling the next step and taking the learner's own verdict on a point.
 * Handlers reach a stored path through `findPath`, which looks only in the caller's list, and
 * change its objects in place. Guided chats work on the same objects through `lessonOf`, whose
 * `ask`, `skip` and `grade` set and clear `pending`. Status follows from mastery and the counts
 * follow from status, so a change of mastery must be followed by `statusFor` and then `recount`.
 */
import { z } from 'zod';

import { runningTurn, type ChatSession } from './chat/sessions';
import { addQuestion, openQuestionBank } from './questions';
import { inLanguage, nowSeconds, readBody, Refusal, type App, type Call, type TextPair } from './requests';
import type { World } from './world';

export interface LearningPath {
  path_id: string;
  name: string;
  metadata: { emoji: string; goal?: string; status?: 'archived' | 'active' };
  map: {
    modules: PathModule[];
    /**
     * Derived from the points by `recount`, as are `total` and `mastered` of a module; a value set
     * by hand is lost at the next recount.
     */
    counts: { mastered: number; learning: number; new: number; total: number };
  };
  reviews: { id: string; due: boolean; knowledge_point_name: string }[];
  session_count: number;
  updated_at: number;
  path_revision: number;
  sources?: { kind: string; source_id?: string; label: string; excerpt: string; available: boolean }[];
  learner_profile?: { prior_knowledge: string; target_level: string };
  /** What the tutor asked last in a guided chat. */
  pending?: { session_id: string } & GuidedQuestion;
}

interface GuidedQuestion {
  prompt: string;
  options: Record<string, string>;
  correct_answer: string;
}

interface PathModule {
  id: string;
  name: string;
  total: number;
  mastered: number;
  knowledge_points: PathPoint[];
}

interface PathPoint {
  id: string;
  name: string;
  mastery: number;
  status: string;
  attempts?: Attempt[];
  /** The mastery as the tutor saw it, while the learner's own word counts. */
  overridden?: number;
}

interface Attempt {
  question_id: string;
  prompt: string;
  answer: string;
  is_correct: boolean;
  error_type: string;
}

/** A path without an outline. */
export const newPath = (path_id: string, name: string): LearningPath => ({
  path_id,
  name,
  metadata: { emoji: '🎓' },
  map: { modules: [], counts: { mastered: 0, learning: 0, new: 0, total: 0 } },
  reviews: [],
  session_count: 0,
  updated_at: nowSeconds(),
  path_revision: 1,
});

/** A module whose knowledge points have this much mastery, from 0 to 1. */
export function newModule(id: string, name: string, points: Record<string, number>): PathModule {
  // Ids count from 1 in the order of the object's keys: in module `m1` the second key becomes
  // point `m1-2`. Keys that are whole numbers would come first, in ascending order, wherever they
  // were written.
  const knowledge_points = Object.entries(points).map(([name, mastery], index) => ({
    id: `${id}-${index + 1}`,
    name,
    mastery,
    status: statusFor(mastery),
  }));
  const mastered = knowledge_points.filter(({ status }) => status === 'mastered').length;
  return { id, name, total: knowledge_points.length, mastered, knowledge_points };
}

/**
 * The upper bound is inclusive: 0.9 is mastered, 0.89 is learning. Only a mastery of 0 makes a
 * point new, so one that falls back to 0 after wrong answers is new again.
 */
const statusFor = (mastery: number) => (mastery >= 0.9 ? 'mastered' : mastery > 0 ? 'learning' : 'new');

/** Each student learns along a path of their own, which begins where the teacher's did. */
export function copyGivenPaths({ paths, school }: World, student: number) {
  const own = paths.get(student) ?? [];
  const given = school.assignments.filter(
    ({ kind, student_user_id, revoked }) => kind === 'mastery' && student_user_id === student && !revoked,
  );
  for (const { teacher, resource_ref } of given) {
    const plan = paths.get(teacher)?.find(({ path_id }) => path_id === resource_ref);
    // An assignment is passed over when the teacher no longer has the path. It is also passed over
    // when the student has it already, so running this again keeps their progress. As `own` grows
    // within the loop, two assignments of one path still give a single copy.
    if (!plan || own.some(({ path_id }) => path_id === resource_ref)) continue;
    // The reset below writes into the points. Without the deep clone these would be the teacher's
    // own objects, and the teacher's mastery would be wiped.
    const { metadata, map } = structuredClone(plan);
    // The later keys win, so only the outline and metadata come from the teacher; reviews, session
    // count and revision start afresh from `newPath`.
    const copy = { ...newPath(plan.path_id, plan.name), metadata, map };
    for (const point of pointsOf(copy)) Object.assign(point, { mastery: 0, status: 'new', attempts: [] });
    own.push(recount(copy));
  }
  // Needed for a student without a list, whose `own` is a new array that the map does not hold
  // yet.
  paths.set(student, own);
}

/** The beginning of a goal, in whole words. */
const titleOf = (goal: string) => /^.{1,40}(?=\s|$)/s.exec(goal)?.[0] ?? goal.slice(0, 40);

const pointsOf = ({ map }: LearningPath): PathPoint[] =>
  map.modules.flatMap(({ knowledge_points }) => knowledge_points);

/** Counts anew after a knowledge point has changed. */
export function recount(path: LearningPath): LearningPath {
  const countIn = (points: PathPoint[], wanted: string) =>
    points.filter(({ status }) => status === wanted).length;
  for (const module of path.map.modules) {
    module.total = module.knowledge_points.length;
    module.mastered = countIn(module.knowledge_points, 'mastered');
  }
  const points = pointsOf(path);
  // `statusFor` gives just these three statuses, so the first three numbers add up to the total:
  // points at 1, 0.5 and 0 are counted as 1, 1 and 1 of 3.
  path.map.counts = {
    mastered: countIn(points, 'mastered'),
    learning: countIn(points, 'learning'),
    new: countIn(points, 'new'),
    total: points.length,
  };
  path.updated_at = nowSeconds();
  // The same object comes back, changed in place, so that callers can store or send it in one
  // expression.
  return path;
}

/** What a guided chat is about now. Two right answers master a knowledge point; what was answered is kept to practise. */
export function lessonOf(world: World, session: ChatSession, read: (pair: TextPair) => string) {
  const { owner, session_id, title, preferences } = session;
  const path = world.paths.get(owner)?.find(({ path_id }) => path_id === preferences.mastery_path_id);
  const points = path ? pointsOf(path) : [];
  // The first point not yet mastered, in the order of the modules, is the subject. Once all are
  // mastered the last one serves, so the chat still has something to talk about. A path without
  // points leaves this undefined, and then there is no lesson.
  const point = points.find(({ status }) => status !== 'mastered') ?? points.at(-1);
  if (!path || !point) return undefined;
  return {
    name: point.name,
    // A path holds one waiting question, so asking replaces an earlier one, even from another
    // chat. The session id is stored to tell which chat is waiting.
    ask: (question: GuidedQuestion) => void (path.pending = { session_id, ...question }),
    skip: () => void (path.pending = undefined),
    // `point` was chosen when `lessonOf` ran. Further answers graded through the same lesson go to
    // that point even after it is mastered; a new call of `lessonOf` moves on to the next.
    grade(question_id: string, answer: string, is_correct: boolean) {
      // Starting from 0, a right answer gives 0.5 and a second one 1. Right, wrong, right gives
      // 0.5, 0.4, 0.9, which is just enough for mastered. The bounds keep mastery from 0 to 1
      // however long a run of answers is.
      point.mastery = Math.max(0, Math.min(1, point.mastery + (is_correct ? 0.5 : -0.1)));
      point.status = statusFor(point.mastery);
      // Everything taken from `pending` must be read before it is cleared at the end. An answer
      // without a waiting question still changes mastery and is kept as an attempt with an empty
      // prompt, but does not go into the question bank.
      const prompt = path.pending?.prompt ?? '';
      const error_type = is_correct ? '' : 'application';
      point.attempts = [...(point.attempts ?? []), { question_id, prompt, answer, is_correct, error_type }];
      if (path.pending) {
        const { prompt: question, options, correct_answer } = path.pending;
        addQuestion(openQuestionBank(world, owner, read), {
          question,
          question_id,
          question_type: 'choice',
          options,
          correct_answer,
          user_answer: answer,
          is_correct,
          difficulty: 'easy',
          source: 'mastery_path',
          mastery_path_id: path.path_id,
          session_id,
          session_title: title,
        });
      }
      path.pending = undefined;
      recount(path);
    },
  };
}

const sourceShape = z.object({
  kind: z.string(),
  source_id: z.string().optional(),
  label: z.string(),
  excerpt: z.string(),
});
/**
 * The goal is trimmed before its length is checked, so blanks alone are refused. The name may be
 * empty, and the path is then named after the goal.
 */
const wish = z.object({ name: z.string(), goal: z.string().trim().min(1), sources: z.array(sourceShape) });
const draftWish = wish.extend({
  must_cover: z.array(z.string()),
  learner_answers: z.array(z.string()).max(10).optional(),
});
/**
 * Each module needs at least one knowledge point, but the list of modules may itself be empty;
 * `nextStep` gives null for such a path.
 */
const newTopic = wish.extend({
  description: z.string(),
  emoji: z.string(),
  modules: z.array(
    z.object({
      id: z.string(),
      name: z.string(),
      order: z.number(),
      knowledge_points: z.array(z.object({ id: z.string(), name: z.string(), module_id: z.string() })).min(1),
    }),
  ),
});
const sessionMode = z.object({ mode: z.enum(['outline', 'study', 'review']) });
const override = z.object({ mastered: z.boolean(), note: z.string() });

export function addLearning(app: App, world: World) {
  const topics = '/api/mastery-paths/topics';
  const progress = '/api/mastery-paths/progress';
  // One counter serves all people, and deleting a path does not lower it, so an id is not given
  // out twice while this app runs.
  let lastId = 0;

  const pathsOf = (c: Call) => world.paths.get(c.var.person.user_id) ?? [];

  function findPath(c: Call): LearningPath {
    // Another person's path gets the same 404 as one that does not exist, because only the
    // caller's list is searched.
    const found = pathsOf(c).find(({ path_id }) => path_id === c.req.param('path'));
    if (!found) throw new Refusal(404, ['This learning path no longer exists', '该学习计划已不存在']);
    return found;
  }

  function findPoint(c: Call): PathPoint {
    const found = pointsOf(findPath(c)).find(({ id }) => id === c.req.param('point'));
    if (!found) throw new Refusal(404, ['This knowledge point no longer exists', '该知识点已不存在']);
    return found;
  }

  // Newest first. `filter` has already made a new array, so sorting in place leaves the order of
  // `world.chats.sessions` alone.
  const chatsOf = ({ path_id }: LearningPath, c: Call) =>
    world.chats.sessions
      .filter(({ owner }) => owner === c.var.person.user_id)
      .filter(({ preferences }) => preferences.mastery_path_id === path_id)
      .sort((one, other) => other.updated_at - one.updated_at);

  function nextStep({ pending, reviews, ...path }: LearningPath) {
    const points = pointsOf({ reviews, ...path });
    const open = points.find(({ status }) => status !== 'mastered');
    const due = reviews.find((review) => review.due);
    // The name is empty once every point is mastered; the review step below then puts in the name
    // from the review.
    const step = { session_id: '', knowledge_point_name: open?.name ?? '', reason: '-', pending_prompt: '' };
    if (points.length === 0) return null;
    // The order of these checks is the priority: a waiting question, then unmastered points, then
    // a due review. With one point at 0.5 and a review due the action is `practice`, as reviews
    // come up only when no point is open.
    if (pending) {
      return {
        ...step,
        action: 'answer_pending',
        session_id: pending.session_id,
        pending_prompt: pending.prompt,
      };
    }
    if (open) return { ...step, action: open.status === 'new' ? 'probe' : 'practice' };
    if (due) return { ...step, action: 'review', knowledge_point_name: due.knowledge_point_name };
    return { ...step, action: 'complete' };
  }

  // A path with no chats counts 0, and `||` then falls back to the stored number: with
  // `session_count` 4 and no chats found, 4 is told.
  const told = (c: Call, path: LearningPath) => ({
    ...path,
    session_count: chatsOf(path, c).length || path.session_count,
    next: nextStep(path),
  });

  app.get(topics, (c) => {
    const all = c.req.query('status') === 'all';
    // A missing status counts as not archived, so paths straight from `newPath` are shown.
    const shown = pathsOf(c).filter(({ metadata }) => all || metadata.status !== 'archived');
    return c.json({ topics: shown.map((path) => told(c, path)) });
  });

  app.post(topics, async (c) => {
    const { name, goal, emoji, modules, sources } = await readBody(c, newTopic);
    // `titleOf` cuts at the last whitespace that leaves at most 40 characters. A goal with no
    // whitespace in its first 41 characters, as is common in Chinese, is cut at exactly 40.
    const path = newPath(`path-${c.var.person.user_id}-${(lastId += 1)}`, name || titleOf(goal));
    path.metadata = { emoji, goal };
    path.sources = sources.map((source) => ({ ...source, available: true }));
    // The zero totals only fill the shape; `recount` works out the real ones before the path is
    // stored.
    path.map.modules = modules.map(({ id, name, knowledge_points }) => ({
      id,
      name,
      total: 0,
      mastered: 0,
      knowledge_points: knowledge_points.map((point) => ({ ...point, mastery: 0, status: 'new' })),
    }));
    // `pathsOf` may return a fresh empty array for a person without paths, so pushing to it would
    // lose the path. Setting a new list works in both cases.
    world.paths.set(c.var.person.user_id, [...pathsOf(c), recount(path)]);
    return c.json(told(c, path));
  });

  app.post(`${topics}/interview`, async (c) => {
    // The result is not used, since the questions are the same for every goal.
    await readBody(c, wish);
    const say = (en: string, zh: string) => inLanguage(c, [en, zh]);
    return c.json({
      questions: [
        {
          id: 'known',
          kind: 'choice',
          question: say('How much do you know about it already?', '你对这部分内容了解多少？'),
          options: [
            say('Nothing yet', '完全没学过'),
            say('The basics', '学过基础'),
            say('I want to go deeper', '想再深入'),
          ],
        },
        {
          id: 'time',
          kind: 'choice',
          question: say('How much time do you have a week?', '每周能学多长时间？'),
          options: [say('An hour', '一小时'), say('Three hours', '三小时')],
        },
        { id: 'hard', kind: 'text', question: say('What do you find hardest?', '你觉得最难的是什么？') },
      ],
    });
  });

  /** A goal with "fail" in it gets no outline. */
  app.post(`${topics}/draft`, async (c) => {
    const { goal, must_cover, learner_answers = [] } = await readBody(c, draftWish);
    if (goal.includes('fail')) throw new Refusal(502, ['The outline could not be written', '大纲生成失败']);
    const say = (en: string, zh: string) => inLanguage(c, [en, zh]);
    // The topics that must be covered come first and push the three fixed modules back. Ids follow
    // the final place: with two such topics they are `m1` and `m2`, `First ideas` is `m3`, and its
    // second point `m3-2`.
    const outline: [string, string[]][] = [
      ...must_cover.map((name): [string, string[]] => [
        name,
        [say('Basics', '基础'), say('Practice', '练习')],
      ]),
      [
        say('First ideas', '基本概念'),
        [say('What it is about', '是什么'), say('Everyday examples', '生活中的例子')],
      ],
      [
        say('Step by step', '逐步掌握'),
        [say('The rule', '规律'), say('Worked examples', '例题'), say('Common mistakes', '常见错误')],
      ],
      [say('On your own', '独立应用'), [say('Mixed problems', '综合练习'), say('A small project', '小任务')]],
    ];
    return c.json({
      title: titleOf(goal),
      description: learner_answers.length
        ? say(
            `Made for you: ${learner_answers.join(', ')}`,
            `根据你的回答定制：${learner_answers.join('、')}`,
          )
        : say('From first ideas to problems of your own.', '从基本概念到独立解题。'),
      modules: outline.map(([name, points], index) => ({
        id: `m${index + 1}`,
        name,
        knowledge_points: points.map((point, place) => ({ id: `m${index + 1}-${place + 1}`, name: point })),
      })),
      coverage: { reported: false, documents: 0, missing: [] },
    });
  });

  app.get(`${topics}/:path`, (c) => c.json(told(c, findPath(c))));

  app.get(`${topics}/:path/sessions`, (c) => {
    const path = findPath(c);
    const sessions = chatsOf(path, c).map((session) => {
      const turn = runningTurn(world, session);
      // When no turn is running, `active_turn_id` is undefined and so drops out of the JSON.
      return {
        session_id: session.session_id,
        title: session.title,
        status: turn ? 'running' : 'idle',
        active_turn_id: turn?.id,
        message_count: session.messages.length,
        updated_at: session.updated_at,
        has_pending_question: path.pending?.session_id === session.session_id,
        last_message: session.messages.at(-1)?.content.slice(0, 80) ?? '',
      };
    });
    return c.json({ sessions });
  });

  // `as const` keeps the two statuses as literal types, which `metadata.status` requires; as plain
  // strings they would not compile.
  for (const [action, status] of [
    ['archive', 'archived'],
    ['unarchive', 'active'],
  ] as const) {
    app.post(`${topics}/:path/${action}`, (c) => {
      findPath(c).metadata.status = status;
      return c.body(null, 204);
    });
  }

  app.delete(`${progress}/:path`, (c) => {
    // Finding the path first makes an unknown id answer 404 instead of 204. The filter then
    // compares objects, not ids.
    const gone = findPath(c);
    world.paths.set(
      c.var.person.user_id,
      pathsOf(c).filter((path) => path !== gone),
    );
    return c.body(null, 204);
  });

  app.post(`${progress}/:path/skip-question`, (c) => {
    // Succeeds as well when no question is waiting.
    findPath(c).pending = undefined;
    return c.json({ skipped: true });
  });

  app.get(`${progress}/:path/objectives/:point`, (c) => {
    const point = findPoint(c);
    // `overridden` is taken out so that the number itself is not sent; it shows only as
    // `mastery_source`. The local `told` hides the outer function of that name here.
    const { attempts = [], overridden, ...told } = point;
    // `includes` compares by identity, which works because `findPoint` and `findPath` both return
    // the stored objects. If either returned copies, no module would be found.
    const module = findPath(c).map.modules.find(({ knowledge_points }) => knowledge_points.includes(point));
    const wrong = attempts.filter(({ is_correct }) => !is_correct);
    // The place of the latest wrong answer, counted from the end, equals the number of right ones
    // since. Right, wrong, right, right gives 2. With no wrong answer it is -1, and the whole
    // number of attempts is used below.
    const streak = [...attempts].reverse().findIndex(({ is_correct }) => !is_correct);
    return c.json({
      objective: {
        ...told,
        module_name: module?.name,
        mastery_source: overridden === undefined ? 'system' : 'learner',
        correct_count: attempts.length - wrong.length,
        attempts,
        review: attempts.length
          ? {
              due_at: nowSeconds() + 3 * 86_400,
              consecutive_correct: streak < 0 ? attempts.length : streak,
              consecutive_wrong: attempts.at(-1)?.is_correct ? 0 : 1,
            }
          : null,
        errors: wrong.map(({ question_id, error_type }) => ({
          id: question_id,
          error_type,
          self_attribution: '',
        })),
        explanation: '',
      },
    });
  });

  app.post(`${topics}/:path/objectives/:point/override`, async (c) => {
    const { mastered } = await readBody(c, override);
    const point = findPoint(c);
    // The tutor's value survives repeated overrides: at 0.4, the first `mastered: true` keeps 0.4
    // aside and sets mastery to 1, a second keeps 0.4 and not 1, and `false` brings 0.4 back. `??`
    // matters, as a kept 0 is a real value. Without an override, `false` changes nothing.
    const judged = point.overridden ?? point.mastery;
    point.overridden = mastered ? judged : undefined;
    point.mastery = mastered ? 1 : judged;
    point.status = statusFor(point.mastery);
    recount(findPath(c));
    return c.json({ ok: true });
  });

  app.get(`${topics}/:path/ask-hint`, (c) =>
    c.json({
      hint: inLanguage(c, ['Try asking: “Where would I use this?”', '可以试着问：“这个用在哪里？”']),
    }),
  );

  app.put(`${topics}/:path/sessions/:session/mode`, async (c) => {
    const { mode } = await readBody(c, sessionMode);
    // The owner is part of the search, so someone else's conversation answers like a missing one.
    const session = world.chats.sessions.find(
      ({ session_id, owner }) => session_id === c.req.param('session') && owner === c.var.person.user_id,
    );
    if (!session) throw new Refusal(404, ['This conversation no longer exists', '该对话已不存在']);
    session.preferences.mastery_session_mode = mode;
    return c.json({ mode });
  });
}
