/*
 * Answers a teacher's questions about one exam paper over four GET routes: totals with score
 * bands, a row per student, a row per question, and the answers to one question. Each route starts
 * from workOn, which picks the assignments that the query asks for. The two routes about questions
 * go on through marksIn, which keeps graded work only. Percentages are worked out from the marks
 * on every request and not stored here.
 */
import { Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import { scoreOf } from './assignments';
import { marksOf, statusOf, type ExamTask } from './examTasks';
import { displayOf, type Assignment } from './school';

/**
 * The task is optional on an Assignment; the filter in workOn is what proves that it is there.
 */
type GivenPaper = Assignment & { task: ExamTask };

/**
 * Each number is where a band ends, itself excluded, and a band starts where the one before it
 * ends. So 70 counts in '70-79', and Infinity lets 100 into the last band.
 */
const bands = [
  ['0-59', 60],
  ['60-69', 70],
  ['70-79', 80],
  ['80-89', 90],
  ['90+', Infinity],
] as const;

const isGraded = ({ task }: { task: ExamTask }) => statusOf(task) === 'graded';

/**
 * Left unrounded, so that callers decide when to round. Callers check isGraded first. Marks of 20
 * and 10 on a paper worth 100 give 30.
 */
const percentOf = ({ task }: { task: ExamTask }) =>
  (100 * marksOf(task).reduce((sum, { earned }) => sum + earned, 0)) / scoreOf(task.content);

/** How far a student came with a paper. */
export function outcomeOf(task: ExamTask) {
  const { submitted_at, started_at, deadline_ts } = task;
  const max_score = scoreOf(task.content);
  // Stays null until the task is graded, and the score with it. The score is worked back from this
  // rounded number, so that the two agree.
  const pct = isGraded({ task }) ? Math.round(percentOf({ task })) : null;
  // Work without a hand-in or without a deadline is not late, nor is work handed in at the very
  // second of the deadline.
  return {
    status: statusOf(task),
    score: pct === null ? null : (pct * max_score) / 100,
    max_score,
    pct,
    duration_s: submitted_at && started_at ? submitted_at - started_at : null,
    late: submitted_at !== null && deadline_ts !== null && submitted_at > deadline_ts,
  };
}

/** How a paper turned out that a teacher gave to students. */
export function addPaperReports(app: App, world: World) {
  const { school } = world;
  const path = '/api/teacher/exam-reports';

  /** The work that a report covers: of a whole class, of one student, or of all who have the paper. */
  function workOn(c: Call): GivenPaper[] {
    const { paper_id = '', assignment_id } = c.req.query();
    if (!paper_id) throw new Refusal(400, ['The paper is missing', '缺少试卷'], { code: 'invalid_paper' });
    // Revoked rows drop out here, so an assignment_id that was taken back ends in the 404 below.
    const given = school.assignments.filter(
      (row): row is GivenPaper =>
        row.teacher === c.var.person.user_id && row.resource_ref === paper_id && !row.revoked && !!row.task,
    );
    if (!assignment_id) return given;
    const anchor = given.find(({ id }) => String(id) === assignment_id);
    const text = ['This assignment no longer exists', '该布置不存在或已撤回'] as const;
    if (!anchor) throw new Refusal(404, text, { code: 'assignment_not_found' });
    // Any row of a class stands for the whole class, while a student picked by hand stands alone.
    return anchor.class_id === null ? [anchor] : given.filter(({ class_id }) => class_id === anchor.class_id);
  }

  // An unknown student or one without a class gets empty strings, not an error.
  const nameOf = (student: number) => {
    const pupil = school.pupils.find(({ user_id }) => user_id === student);
    const own = school.classes.find(({ id }) => id === pupil?.class_id);
    return { display_name: pupil?.real_name ?? '', class_display: own ? displayOf(own) : '' };
  };

  app.get(`${path}/overview`, (c) => {
    const work = workOn(c);
    const scores = work.filter(isGraded).map(percentOf);
    const submitted = work.filter(({ task }) => task.submitted_at !== null).length;
    // With an assignment_id all rows share one class, so the first speaks for them. Without graded
    // work the figures are null, since Math.max of nothing would be -Infinity.
    return c.json({
      paper_id: c.req.query('paper_id'),
      assignment_id: Number(c.req.query('assignment_id') ?? 0),
      class_id: c.req.query('assignment_id') ? work[0]?.class_id : null,
      total: work.length,
      submitted,
      pending: work.length - submitted,
      graded: scores.length,
      avg: scores.length ? Math.round(scores.reduce((sum, score) => sum + score, 0) / scores.length) : null,
      max: scores.length ? Math.max(...scores) : null,
      min: scores.length ? Math.min(...scores) : null,
      buckets: bands.map(([label, end], index) => {
        const start = bands[index - 1]?.[1] ?? 0;
        return { label, count: scores.filter((score) => score >= start && score < end).length };
      }),
    });
  });

  app.get(`${path}/submissions`, (c) =>
    c.json({
      rows: workOn(c).map(({ task, student_user_id }) => ({
        user_id: String(student_user_id),
        ...nameOf(student_user_id),
        ...outcomeOf(task),
      })),
    }),
  );

  /** Every mark on the paper, with whose answer it was. */
  const marksIn = (c: Call) =>
    workOn(c)
      .filter(isGraded)
      .flatMap(({ task, student_user_id }) =>
        marksOf(task).map((mark) => ({ ...mark, student_user_id, status: statusOf(task) })),
      );

  app.get(`${path}/per-question`, (c) => {
    const marks = marksIn(c);
    // Marks with the same number overwrite each other, which leaves one question per number.
    const questions = new Map(marks.map(({ question }) => [question.number, question]));
    return c.json({
      rows: [...questions.values()].map(({ number, question_type, score }) => {
        // This has at least one mark, because the numbers come from the same list, so the
        // divisions below never divide by 0.
        const own = marks.filter(({ question }) => question.number === number);
        // A 'partial' mark counts as wrong here, although its points still go into avg_earned.
        const wrong = own.filter(({ verdict }) => verdict !== 'correct').length;
        return {
          no: number,
          id: String(number),
          type: question_type,
          graded: own.length,
          wrong,
          wrong_rate: (100 * wrong) / own.length,
          avg_earned: own.reduce((sum, { earned }) => sum + earned, 0) / own.length,
          score_max: score,
        };
      }),
    });
  });

  // The qid is the id that per-question returns; without one, nothing matches and the rows are
  // empty.
  app.get(`${path}/question-answers`, (c) =>
    c.json({
      rows: marksIn(c)
        .filter(({ question }) => String(question.number) === c.req.query('qid'))
        .map(({ student_user_id, status, answer, verdict, earned, question }) => ({
          user_id: String(student_user_id),
          display_name: nameOf(student_user_id).display_name,
          status,
          answer,
          verdict,
          earned,
          score_max: question.score,
          comment: null,
        })),
    }),
  );
}
