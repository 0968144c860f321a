/*
 * Serves students: they join a class by its code, see what teachers gave them, work on papers and
 * read their results. A paper goes through start, progress and submit, and each step checks the
 * task's times and changes it in place. Status and score are never stored: `statusOf` and
 * `scoreOf` derive them from the task on each request, so a paper can expire or become graded
 * without any call.
 */
import { z } from 'zod';

import { documentOf, questionsOf } from '../exams';
import { copyGivenPaths } from '../learning';
import { inLanguage, nowSeconds, readBody, Refusal, type App, type Call, type TextPair } from '../requests';
import type { World } from '../world';
import { handIn, isOver, marksOf, statusOf, type ExamTask } from './examTasks';
import {
  assignmentsOf,
  displayOf,
  joinClass,
  pendingExams,
  pupilOf,
  pupilsIn,
  teacherCards,
  type Assignment,
  type SchoolClass,
} from './school';

const joining = z.object({ code: z.string(), real_name: z.string() });
const answering = z.object({ answers: z.record(z.string(), z.string()) });

/**
 * The keys are also the codes that the client receives; `satisfies` checks the texts but keeps the
 * exact keys, so `refuse` accepts no other code.
 */
const refusals = {
  locked: ['This was handed in already', '已经交过卷'],
  expired: ['The time is over', '已经超过截止时间'],
  not_started: ['This was not started', '还没有开始作答'],
  no_answers: ['Nothing was answered', '一题未答'],
  late_no_answers: ['The time is over and nothing was answered', '已超时且一题未答'],
} satisfies Record<string, TextPair>;

const refuse = (code: keyof typeof refusals) => new Refusal(409, refusals[code], { code });

type GivenPaper = Assignment & { task: ExamTask };
/**
 * The presence of a task makes it a paper, not its `kind`. After this check the type lets the code
 * below use `task` freely.
 */
const isPaper = (given: Assignment): given is GivenPaper => given.task !== undefined;

/** The school as students see it. */
export function addHomework(app: App, world: World) {
  const classCard = (row: SchoolClass) => ({
    class_id: row.id,
    grade: row.grade,
    name: row.name,
    display: displayOf(row),
    teachers: teacherCards(world, row.teachers),
  });

  // The parameter takes its type from `pupilOf`, so the two can't drift apart.
  function overviewOf(person: Parameters<typeof pupilOf>[1]) {
    const pupil = pupilOf(world, person);
    return {
      classes: world.school.classes.filter(({ id }) => id === pupil.class_id).map(classCard),
      my_teachers: teacherCards(world, pupil.teachers),
      pending_exams: pendingExams(world.school, pupil),
    };
  }

  function findByCode(code: string): SchoolClass {
    const found = world.school.classes.find(({ join_code }) => join_code === code);
    const text = ['No class has this code', '没有这个班级码对应的班级'] as const;
    if (!found) throw new Refusal(404, text, { code: 'invalid_join_code' });
    return found;
  }

  app.get('/api/student/class-overview', (c) => c.json(overviewOf(c.var.person)));

  app.post('/api/student/classes/preview', async (c) => {
    const found = findByCode((await readBody(c, joining.pick({ code: true }))).code);
    return c.json({ ...classCard(found), student_count: pupilsIn(world, found).length });
  });

  app.post('/api/student/classes/join', async (c) => {
    const { code, real_name } = await readBody(c, joining);
    const found = findByCode(code);
    const pupil = pupilOf(world, c.var.person);
    // Joining the same class again is allowed and can correct the name; only a different class is
    // refused.
    if (pupil.class_id !== null && pupil.class_id !== found.id) {
      const text = ['You are in another class already', '你已经在别的班级'] as const;
      throw new Refusal(409, text, { code: 'already_in_class' });
    }
    // An empty name keeps the one already on record.
    pupil.real_name = real_name || pupil.real_name;
    joinClass(world.school, pupil, found);
    copyGivenPaths(world, pupil.user_id);
    return c.json(overviewOf(c.var.person));
  });

  const givenTo = (c: Call) => assignmentsOf(world.school, pupilOf(world, c.var.person));
  // Undefined if no card is found for the teacher, and JSON then leaves the field out.
  const teacherOf = ({ teacher }: Assignment) => teacherCards(world, [teacher])[0]?.display_name;

  function findPaper(c: Call): GivenPaper {
    // Searches only what the caller was given, so the id of another student's paper gets the same
    // 404 as an unknown one.
    const found = givenTo(c).find(({ id }) => String(id) === c.req.param('id'));
    if (found && isPaper(found)) return found;
    throw new Refusal(404, ['This homework was taken back', '这份作业已被收回'], { code: 'not_found' });
  }

  function cardOf(given: GivenPaper) {
    const { id, resource_ref, title, task } = given;
    return {
      id,
      paper_id: resource_ref,
      paper_title: title,
      status: statusOf(task),
      deadline_ts: task.deadline_ts,
      started_at: task.started_at,
      submitted_at: task.submitted_at,
      paper: documentOf(title, task.content),
      teacher_display: teacherOf(given),
    };
  }

  // The score is added only once the paper is graded; until then the spread of `false` adds
  // nothing.
  function rowOf(given: GivenPaper) {
    const { task } = given;
    const isGraded = statusOf(task) === 'graded';
    return {
      ...cardOf(given),
      answered: Object.keys(task.answers).length,
      total: questionsOf(task.content).length,
      ...(isGraded && { graded_at: task.marked_at, ...scoreOf(task) }),
    };
  }

  app.get('/api/student/exam-tasks', (c) => {
    // "history" asks for graded and expired papers; anything else, or no status, asks for the
    // others. Each paper is thus in exactly one of the two lists.
    const isPast = c.req.query('status') === 'history';
    const rows = givenTo(c).filter(isPaper).map(rowOf);
    return c.json({
      tasks: rows.filter(({ status }) => ['graded', 'expired'].includes(status) === isPast),
    });
  });

  app.get('/api/student/resources', (c) => {
    const resources = givenTo(c)
      .filter((given) => !isPaper(given))
      .map((given) => ({ ...given, teacher_display: teacherOf(given) }));
    return c.json({ resources });
  });

  const path = '/api/student/exam-tasks/:id';
  const openTask = (c: Call, given: GivenPaper) => c.json({ ...cardOf(given), answers: given.task.answers });

  app.get(path, (c) => openTask(c, findPaper(c)));

  app.post(`${path}/start`, (c) => {
    const given = findPaper(c);
    if (given.task.submitted_at !== null) throw refuse('locked');
    if (isOver(given.task)) throw refuse('expired');
    // Starting again keeps the first time, so reopening a paper doesn't reset `started_at`.
    given.task.started_at ??= nowSeconds();
    return openTask(c, given);
  });

  /** The answers that were sent, without those to questions that the paper doesn't have. */
  async function readAnswers(c: Call, { task }: GivenPaper) {
    // The body is read before the checks, so a paper handed in while it was arriving is still
    // refused.
    const { answers } = await readBody(c, answering);
    if (task.submitted_at !== null) throw refuse('locked');
    if (task.started_at === null) throw refuse('not_started');
    // Keys in the body are text, so the numbers are turned into text to match. For a paper with
    // questions 1 to 3, the answers 1: "B", 2: " " and 9: "x" leave only the first.
    const known = questionsOf(task.content).map(({ number }) => String(number));
    return Object.fromEntries(
      Object.entries(answers).filter(([id, answer]) => known.includes(id) && answer.trim()),
    );
  }

  app.put(`${path}/progress`, async (c) => {
    const given = findPaper(c);
    const answers = await readAnswers(c, given);
    if (isOver(given.task)) throw refuse('expired');
    // Replaces the whole set: the client has to send every answer each time, as one that is left
    // out is gone.
    given.task.answers = answers;
    return c.json({ saved: Object.keys(answers).length });
  });

  app.post(`${path}/submit`, async (c) => {
    const given = findPaper(c);
    const answers = await readAnswers(c, given);
    // What counts is the answers sent now, not those saved earlier. The deadline only chooses
    // which refusal an empty set gets; with answers, a late paper is still taken.
    if (!Object.keys(answers).length) throw refuse(isOver(given.task) ? 'late_no_answers' : 'no_answers');
    handIn(given.task, answers);
    // Already "graded" if the paper has only choices and blanks, otherwise "grading" until
    // `marked_at`.
    return c.json({ status: statusOf(given.task), llm_pending: 0, dropped: 0 });
  });

  app.get(`${path}/result`, (c) => {
    const given = findPaper(c);
    const { task } = given;
    const status = statusOf(task);
    // No marks are shown before `marked_at`; the client is told to ask again.
    if (status === 'grading') return c.json({ status, retry_after: 1 });
    if (status !== 'graded') return c.json({ status });

    // Everyone whose copy of this paper from the same teacher is graded. The student's own row
    // meets these conditions too, so their score is part of the average and the total.
    const classmates = world.school.assignments
      .filter(({ teacher, resource_ref }) => teacher === given.teacher && resource_ref === given.resource_ref)
      .filter(isPaper)
      .filter((other) => statusOf(other.task) === 'graded')
      .map((other) => scoreOf(other.task).score);
    // Equal scores share a rank, since only higher ones are counted: 18, 15, 15, 12 rank 1, 2, 2,
    // 4. The average is rounded to one decimal, so 17, 15 and 12 give 14.7.
    const { score, max_score } = scoreOf(task);
    return c.json({
      status,
      score,
      max_score,
      submitted_at: task.submitted_at,
      graded_at: task.marked_at,
      duration_seconds: (task.submitted_at ?? 0) - (task.started_at ?? 0),
      class_avg: Math.round((10 * sum(classmates)) / classmates.length) / 10,
      rank: 1 + classmates.filter((other) => other > score).length,
      rank_total: classmates.length,
      per_question: marksOf(task).map(({ question, answer, verdict, earned }) => ({
        id: String(question.number),
        no: question.number,
        type: question.question_type,
        stem: question.question,
        user_answer: answer,
        correct_answer: question.key.answer,
        explanation: question.key.explanation,
        verdict,
        earned,
        score_max: question.score,
        needs_review: verdict === 'needs_review',
        comment: verdict === 'partial' ? inLanguage(c, halfRight) : '',
      })),
    });
  });
}

/**
 * This and the helpers below are constants placed after their use; that works because the handlers
 * run only once the whole module has loaded.
 */
const halfRight = [
  'You are on the right track. Say why each step follows from the one before.',
  '思路是对的，再写清楚每一步的依据。',
] as const;

const sum = (numbers: number[]) => numbers.reduce((total, one) => total + one, 0);

/**
 * Marks every answer anew. Three questions worth 5, 10 and 5, answered right, partly right and
 * wrong, earn 5 + 5 + 0, so 10 of 20. Unanswered questions still count in `max_score`.
 */
const scoreOf = (task: ExamTask) => ({
  score: sum(marksOf(task).map(({ earned }) => earned)),
  max_score: sum(questionsOf(task.content).map(({ score }) => score)),
});
