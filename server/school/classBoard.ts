/*
 * Answers a teacher's questions about one class: its overall figures, weak knowledge points,
 * students to talk to, and a comparison of students. Each route starts with `readAsked`, which
 * finds the class and the window in days, and then `papersOf` picks each pupil's papers from the
 * shared assignments. Averages and weak points are worked out anew on each request from those
 * papers, and nothing is written here. `addDigests` has to run first, since the function it
 * returns is passed in as `digestOf`.
 */
import { nowSeconds, Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import type { addDigests } from './digests';
import { marksOf, type ExamTask } from './examTasks';
import { outcomeOf } from './paperReports';
import { isJudged, notebookOf, weakPoints } from './reports';
import { findClass, pendingExams, pupilsIn, type Pupil } from './school';

type GivenPaper = ExamTask & { paper_id: string; title: string };
/**
 * Inferred from `marksIn`, so a field added there is available on this type too.
 */
type PaperMark = ReturnType<typeof marksIn>[number];

/** How a class and each of its students did in the last days. */
export function addClassBoard(app: App, world: World, digestOf: ReturnType<typeof addDigests>) {
  const { school } = world;
  const path = '/api/teacher/class-kanban';

  /** `about` goes into every answer. */
  function readAsked(c: Call) {
    const found = findClass(world, c);
    const days = Number(c.req.query('days') ?? 7);
    return { about: { class_id: found.id, days }, days, pupils: pupilsIn(world, found) };
  }

  /** What the student got in the last days. */
  const papersOf = ({ user_id }: Pupil, days: number): GivenPaper[] =>
    school.assignments.flatMap(({ student_user_id, revoked, created_at, task, title, resource_ref }) =>
      task && !revoked && student_user_id === user_id && created_at > nowSeconds() - days * 86_400
        ? [{ ...task, title, paper_id: resource_ref }]
        : [],
    );

  app.get(`${path}/overview`, (c) => {
    const { about, days, pupils } = readAsked(c);
    // One entry per student and paper: the same paper given to 30 students appears 30 times, and
    // the average and the submit rate weigh each copy alike.
    const papers = pupils.flatMap((pupil) => papersOf(pupil, days));
    return c.json({
      ...about,
      roster: pupils.length,
      pooled_avg: averageOf(papers),
      submit_rate: { submitted: papers.filter(isSubmitted).length, total: papers.length },
      active: { n: pupils.filter((pupil) => activeDays(pupil, days) > 0).length, roster: pupils.length },
      followup_count: pupils.filter((pupil) => reasonsFor(pupil).length > 0).length,
      weekly_trend: [],
    });
  });

  app.get(`${path}/kp-weak`, (c) => {
    const { about, days, pupils } = readAsked(c);
    const student = c.req.query('student_user_id');
    // Keeps the marks grouped by student, because the counts below need to know whose they are.
    // Without `student_user_id` the whole class stays in.
    const own = pupils
      .filter(({ user_id }) => !student || String(user_id) === student)
      .map((pupil) => ({ user_id: String(pupil.user_id), marks: marksIn(papersOf(pupil, days)) }));
    // Weak points of the class come from all marks together, but `students` counts heads: someone
    // who got three questions on a point wrong adds 1, not 3.
    const all = own.flatMap(({ marks }) => marks);
    return c.json({
      ...about,
      top: weakPoints(all).map((point) => ({
        ...point,
        students: own.filter(({ marks }) => marks.some((mark) => isWrong(mark) && tests(mark, point.label)))
          .length,
      })),
      per_student: own.map(({ user_id, marks }) => ({ user_id, top1: weakPoints(marks)[0] ?? null })),
    });
  });

  app.get(`${path}/kp-weak/details`, (c) => {
    const { about, days, pupils } = readAsked(c);
    const { kp = '', paper_id = null } = c.req.query();
    if (!kp) throw new Refusal(400, ['The knowledge point is missing', '缺少知识点'], { code: 'bad_kp' });
    const marks = pupils
      .flatMap((pupil) => marksIn(papersOf(pupil, days)))
      .filter((mark) => tests(mark, kp) && (!paper_id || mark.paper.paper_id === paper_id));
    // Question numbers repeat from paper to paper, so the paper's id has to be part of the name.
    const nameOf = ({ paper, question }: PaperMark) => `${paper.paper_id} ${question.number}`;
    // One entry for each question, however many students answered it. The map keeps the last mark
    // of each as the one that `questionRow` reads the title, type and score from.
    const questions = new Map(marks.map((mark) => [nameOf(mark), mark]));
    // Each question gets all its marks again, so its rates cover the whole class. Those that
    // nobody got wrong drop out.
    const rows = [...questions]
      .map(([name, one]) =>
        questionRow(
          one,
          marks.filter((mark) => nameOf(mark) === name),
        ),
      )
      .filter(({ wrong }) => wrong > 0);
    return c.json({ ...about, kp, paper_id, rows });
  });

  /** Why the teacher should talk to a student. */
  function reasonsFor(pupil: Pupil) {
    // Looks back 90 days whatever window was asked for. A paper without a percentage adds nothing,
    // so it neither breaks nor lengthens the streak.
    const percents = papersOf(pupil, 90).flatMap((paper) => outcomeOf(paper).pct ?? []);
    // Counts from the end of the list back to the first result of 60 or more. With 80, 55, 40 the
    // reversed list is 40, 55, 80, so the index is 2, and that is the streak. If no result reaches
    // 60, all of them count.
    const passed = percents.toReversed().findIndex((percent) => percent >= 60);
    const low = passed < 0 ? percents.length : passed;
    // A reason with `n` at 0 is dropped by the filter, so each rule sets 0 for "no reason": a
    // single low result doesn't count yet, nor do fewer than three silent days.
    return [
      { code: 'pending_exams', n: pendingExams(school, pupil) },
      { code: 'low_streak', n: low > 1 ? low : 0 },
      { code: 'inactive', n: silentDays(pupil) >= 3 ? silentDays(pupil) : 0 },
    ].filter(({ n }) => n > 0);
  }

  app.get(`${path}/followups`, (c) =>
    c.json(
      readAsked(c)
        .pupils.map((pupil) => ({
          user_id: String(pupil.user_id),
          display_name: pupil.real_name,
          reasons: reasonsFor(pupil),
          pending_exam_count: pendingExams(school, pupil),
          silent_days: silentDays(pupil),
          low_streak: reasonsFor(pupil).some(({ code }) => code === 'low_streak'),
        }))
        .filter(({ reasons }) => reasons.length > 0),
    ),
  );

  app.get(`${path}/compare`, (c) => {
    const { about, days, pupils } = readAsked(c);
    const { sort = 'avg' } = c.req.query();
    // The papers and active days follow the window asked for, while the digest is the one for 7
    // days.
    const rows = pupils.map((pupil) => {
      const papers = papersOf(pupil, days);
      const weakest = weakPoints(marksIn(papers))[0];
      const mistakes = notebookOf(world, pupil).filter(({ is_correct }) => !is_correct);
      return {
        user_id: String(pupil.user_id),
        display_name: pupil.real_name,
        avg: averageOf(papers),
        pending_count: pendingExams(school, pupil),
        submit_rate: papers.length
          ? Math.round((100 * papers.filter(isSubmitted).length) / papers.length)
          : null,
        active_days: activeDays(pupil, days),
        weak_top1: weakest ?? null,
        notebook_unresolved: mistakes.filter(({ resolved }) => !resolved).length,
        notebook_repeated: 0,
        summary: digestOf(c, pupil, 7),
      };
    });
    // The keys are the values that `sort` may have; another one is refused below with `bad_sort`.
    const measures: Record<string, (row: (typeof rows)[number]) => number | null | undefined> = {
      avg: (row) => row.avg,
      submit: (row) => row.submit_rate,
      active: (row) => row.active_days,
      weak: (row) => row.weak_top1?.err,
    };
    const measure = measures[sort];
    if (!measure) throw new Refusal(400, ['No such order', '不支持的排序'], { code: 'bad_sort' });
    // Highest first. A student without a value counts as -1 and so comes after one with a real 0.
    rows.sort((one, other) => (measure(other) ?? -1) - (measure(one) ?? -1));
    return c.json({ ...about, sort, rows });
  });
}

const isSubmitted = ({ submitted_at }: ExamTask) => submitted_at !== null;

/** In percent, to one decimal. */
function averageOf(papers: ExamTask[]): number | null {
  // `pct` is null for papers without a result; `?? []` makes `flatMap` skip them, so they don't
  // pull the average down as zeros would.
  const percents = papers.flatMap((paper) => outcomeOf(paper).pct ?? []);
  if (!percents.length) return null;
  // Multiplying by 10 before rounding keeps one decimal: 80, 75 and 70.5 give 2255 / 3, rounded
  // 752, so 75.2.
  return Math.round((10 * percents.reduce((sum, percent) => sum + percent, 0)) / percents.length) / 10;
}

/** How the answers in papers that came back were marked. */
const marksIn = (papers: GivenPaper[]) =>
  papers
    .filter((paper) => outcomeOf(paper).pct !== null)
    .flatMap((paper) =>
      marksOf(paper)
        .filter(isJudged)
        .map((mark) => ({ ...mark, paper })),
    );

/**
 * An answer that is only partly right counts as wrong here.
 */
const isWrong = ({ verdict }: PaperMark) => verdict !== 'correct';
const tests = ({ question }: PaperMark, point: string) => question.key.point === point;

/** `marks` are those on every answer to the question. */
function questionRow({ paper, question }: PaperMark, marks: PaperMark[]) {
  // `marks` holds at least the mark that the question was found by, so the divisions below never
  // meet a zero. One wrong answer of three gives 333 / 10, a `wrong_rate` of 33.3.
  const wrong = marks.filter(isWrong).length;
  return {
    paper_id: paper.paper_id,
    title: paper.title,
    id: String(question.number),
    no: question.number,
    type: question.question_type,
    graded: marks.length,
    wrong,
    students: wrong,
    wrong_rate: Math.round((1000 * wrong) / marks.length) / 10,
    avg_earned: marks.reduce((sum, { earned }) => sum + earned, 0) / marks.length,
    score_max: question.score,
    band: question.difficulty ?? null,
  };
}

/**
 * `minutes` starts with today, so the slice takes the latest days. For 25, 40, 0, 35 and a window
 * of 3 the result is 2.
 */
const activeDays = ({ minutes }: Pupil, days: number) =>
  minutes.slice(0, days).filter((minutesThatDay) => minutesThatDay > 0).length;

/** Since the student learned last. */
const silentDays = ({ minutes }: Pupil) => {
  // The index of the first day with learning is the number of days since: 0, 0, 0, 0, 15 gives 4,
  // and learning today gives 0. If no day has any, the length of the record is the answer, which
  // is 0 for an empty one.
  const last = minutes.findIndex((minutesThatDay) => minutesThatDay > 0);
  return last < 0 ? minutes.length : last;
};
