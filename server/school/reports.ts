/*
 * Works out how students learn, for a teacher's whole roster or for one student on it, from
 * minutes per day, marked papers, notebook entries and learning paths. Marks and notebook entries
 * meet in answersOf, which accuracyOf splits by time and turns into percentages. Paths go through
 * plansOf, which adds the teacher who gave them. The two routes put these parts together, and the
 * exported helpers can be used without a request. Time windows are counted back from the current
 * second through daysAgo.
 */
import { nowSeconds, type App } from '../requests';
import type { World } from '../world';
import { type Mark } from './examTasks';
import { assignmentsOf, findPupil, marksGiven, rosterOf, teacherCards, type Pupil } from './school';

/** What teachers read about how their students learn. */
export function addReports(app: App, world: World) {
  // Covers just today unless the query says otherwise, while the report on one student defaults to
  // 7 days.
  app.get('/api/teacher/reports/overview', (c) =>
    c.json({
      rows: rosterOf(world, c).map((pupil) => learningOf(pupil, Number(c.req.query('days') ?? 1))),
    }),
  );

  app.get('/api/teacher/reports/students/:id', (c) => {
    const pupil = findPupil(world, c);
    const days = Number(c.req.query('days') ?? 7);
    // Not cut to the asked days: an old mistake counts as unresolved until it is resolved, whereas
    // the accuracy and the weak points beside it follow the window.
    const mistakes = notebookOf(world, pupil).filter(({ is_correct }) => !is_correct);
    const plans = plansOf(world, pupil);
    // In by_day the index is the number of days ago, so the times must be set before the list is
    // turned to run from oldest to newest.
    return c.json({
      activity: {
        ...learningOf(pupil, days),
        by_day: pupil.minutes
          .slice(0, days)
          .map((minutes, ago) => ({ ts: daysAgo(ago), turns: turnsIn(minutes) }))
          .toReversed(),
      },
      plans,
      wrongbook: {
        ...accuracyOf(pupil, days),
        unresolved: mistakes.filter(({ resolved }) => !resolved).length,
        repeated: 0,
        weak: weakPoints(judgedMarks(world, pupil).filter(({ at }) => at > daysAgo(days))),
      },
      assignments: plans
        .filter(({ assigned_from }) => assigned_from)
        .map((plan) => ({ ...plan, pct: percentOf(plan), status: paceOf(plan) })),
    });
  });

  function learningOf(pupil: Pupil, days: number) {
    const minutes = pupil.minutes.slice(0, days);
    // Turns are rounded up once, on this total. Minutes of 25, 40, 0, 35 and 20 make 120 and so 30
    // turns, while the same days rounded one by one in by_day add up to 31.
    const total = minutes.reduce((sum, day) => sum + day, 0);
    // Searches all the recorded days, not just the window: with minutes 0, 0, 0, 0, 15 this is 4
    // even when one day is asked for. It is -1 for a student who never learned, which becomes
    // null.
    const silent = pupil.minutes.findIndex((day) => day > 0);
    return {
      user_id: pupil.user_id,
      display_name: pupil.real_name,
      active_days: minutes.filter((day) => day > 0).length,
      minutes: total,
      turns: turnsIn(total),
      last_active_ts: lastActive(pupil),
      silent_days: silent < 0 ? null : silent,
      accuracy_delta_pp: accuracyOf(pupil, days).delta_pp,
      plans: plansOf(world, pupil),
    };
  }

  /** Over the last days, and against as many days before. */
  function accuracyOf(pupil: Pupil, days: number) {
    const answers = answersOf(world, pupil);
    // The older end is excluded and the newer end included, so an answer on the border between the
    // two windows counts once, in the earlier one.
    const answersIn = (from: number, to: number) =>
      answers.filter(({ at }) => at > daysAgo(from) && at <= daysAgo(to));
    const latest = answersIn(days, 0);
    const accuracy_pct = pctRight(latest);
    const prev_accuracy_pct = pctRight(answersIn(2 * days, days));
    // A change needs answers in both windows. From 50 to 80 percent is a delta of 30 points.
    const isKnown = accuracy_pct !== null && prev_accuracy_pct !== null;
    return {
      attempts: latest.length,
      accuracy_pct,
      prev_accuracy_pct,
      delta_pp: isKnown ? accuracy_pct - prev_accuracy_pct : null,
    };
  }
}

export const judgedMarks = ({ school }: World, pupil: Pupil) => marksGiven(school, pupil).filter(isJudged);

/**
 * Answers that nobody could judge yet are neither right nor wrong, so they stay out of accuracy
 * and weak points.
 */
export const isJudged = ({ verdict }: Mark) => !['needs_review', 'ai_failed'].includes(verdict);

export const notebookOf = ({ questionBanks }: World, { user_id }: Pupil) =>
  questionBanks.get(user_id)?.entries ?? [];

/** All that the student answered, in marked papers and in the notebook. */
export const answersOf = (world: World, pupil: Pupil) => [
  ...judgedMarks(world, pupil).map(({ at, verdict }) => ({ at, isRight: verdict === 'correct' })),
  ...notebookOf(world, pupil).map(({ created_at, is_correct }) => ({ at: created_at, isRight: is_correct })),
];

/**
 * No answers give null rather than 0, which would read as all wrong. Two right out of three give
 * 67.
 */
export const pctRight = (answers: ReturnType<typeof answersOf>) =>
  answers.length
    ? Math.round((100 * answers.filter(({ isRight }) => isRight).length) / answers.length)
    : null;

/** With who gave the plan, and when, where a teacher did. */
export const plansOf = (world: World, pupil: Pupil) =>
  (world.paths.get(pupil.user_id) ?? []).map(({ path_id, name, map, updated_at }) => {
    // Matches on resource_ref alone and passes over revoked assignments, so a plan that was taken
    // back no longer names a teacher and leaves the report's assignments.
    const given = assignmentsOf(world.school, pupil).find(({ resource_ref }) => resource_ref === path_id);
    return {
      path_id,
      title: name,
      done: map.counts.mastered,
      total: map.counts.total,
      modules: map.modules.map((module) => ({
        name: module.name,
        done: module.mastered,
        total: module.total,
        kps: module.knowledge_points.map(({ name: point, mastery, status }) => ({
          name: point,
          mastered: status === 'mastered',
          pct: Math.round(100 * mastery),
        })),
      })),
      updated_at,
      assigned_from: given ? teacherCards(world, [given.teacher])[0]?.display_name : null,
      assigned_at: given?.created_at,
    };
  });

/**
 * An empty plan counts as 0 percent instead of dividing by 0; 3 of 10 give 30.
 */
export const percentOf = ({ done, total }: { done: number; total: number }) =>
  total ? Math.round((100 * done) / total) : 0;

/** What the questions that went wrong test, the worst first. */
export function weakPoints(marks: Mark[]) {
  const labels = new Set(marks.map(({ question }) => question.key.point));
  return [...labels]
    .map((label) => {
      const some = marks.filter(({ question }) => question.key.point === label);
      // Partly right counts as an error too. If one of two questions on the same point went wrong,
      // err is 1 and total 2. The order goes by err, not by the share of errors.
      const err = some.filter(({ verdict }) => verdict !== 'correct').length;
      return { label, source: 'exam', err, total: some.length };
    })
    .filter(({ err }) => err > 0)
    .sort((one, other) => other.err - one.err);
}

function paceOf({ done, total, updated_at }: { done: number; total: number; updated_at: number }) {
  // Checked before the age, so that a finished plan does not turn into a stalled one after a week.
  if (done === total) return 'completed';
  return updated_at < daysAgo(7) ? 'stalled' : 'in_progress';
}

/**
 * One turn for every 4 minutes begun: 0 gives 0, 1 gives 1 and 25 gives 7.
 */
export const turnsIn = (minutes: number) => Math.ceil(minutes / 4);
/** When the student learned last, in Unix seconds. */
export function lastActive({ minutes }: Pupil): number | null {
  // Exact to the day only: the result is now minus whole days, not the moment of the last
  // activity.
  const silent = minutes.findIndex((day) => day > 0);
  return silent < 0 ? null : daysAgo(silent);
}

const daysAgo = (days: number) => nowSeconds() - days * 86_400;
