/*
 * Builds the sample data: papers, learning paths, book shelves, and a school with classes,
 * students and homework. Papers and paths are constants made when the module loads, and the
 * exported functions assemble fresh collections from them. sampleSchool first lays out the school
 * without homework, then hands papers out through assign, as a teacher would, and afterwards moves
 * dates and progress to where each example needs them. The order of those steps decides the ids
 * and the order of the assignments, which the tests rely on.
 */
import { teacherBooks } from '../books/samples';
import type { Paper, PaperContent, PaperQuestion } from '../exams';
import { newModule, newPath, type LearningPath } from '../learning';
import { nowSeconds } from '../requests';
import { type ExamTask } from './examTasks';
import { assign, type School } from './school';

/**
 * Read once on loading, so that sample dates keep their distance from each other. In a process
 * that runs for long they grow older, and deadlines set in the future pass.
 */
const now = nowSeconds();
const hour = 3600;
const day = 24 * hour;

/**
 * The tests use some of these ids as plain numbers, so a change here must be made there too.
 */
const teacher = 1002;
const colleague = 1007;
const xiaoyu = 1001;
const yiming = 1005;

/**
 * contentOf sorts questions into sections by these types. A question whose type is in neither list
 * would be left out of the paper.
 */
const sections = [
  { title: '一、基础题', types: ['choice', 'concept', 'fill_in_blank'] },
  { title: '二、解答题', types: ['short_answer', 'written'] },
];

/** Numbers the questions through both sections. Every paper is worth 100 points. */
function contentOf(duration_min: number, questions: Omit<PaperQuestion, 'number' | 'score'>[]): PaperContent {
  // Shared by both sections, so the numbers follow the order of the sections and not that of the
  // input: a written question listed first still comes after every choice question. Answers are
  // keyed by these numbers.
  let number = 0;
  // An equal share for each question: 20 points with five questions, 50 with two.
  const score = 100 / questions.length;
  return {
    grade: '八年级',
    subject: '数学',
    duration_min,
    sections: sections.map(({ title, types }) => ({
      title,
      questions: questions
        .filter(({ question_type }) => types.includes(question_type))
        .map((question) => ({ ...question, number: (number += 1), score })),
    })),
  };
}

/**
 * One question of every type. They stand in section order already, so they are numbered 1 to 5 as
 * listed, which the sample answers and the tests count on. Questions 1 and 3 share a point, which
 * lets weakPoints group them.
 */
const equations = contentOf(40, [
  {
    question_type: 'choice',
    question: '方程 $3x - 6 = 9$ 的解是（　　）',
    options: { A: '$x = 1$', B: '$x = 3$', C: '$x = 5$', D: '$x = 15$' },
    key: { answer: 'C', explanation: '移项得 $3x = 15$，所以 $x = 5$。', point: '解一元一次方程' },
  },
  {
    question_type: 'concept',
    question: '等式两边同时除以同一个数，等式仍然成立。',
    key: { answer: 'false', explanation: '除数不能为 0。', point: '等式的性质' },
  },
  {
    question_type: 'fill_in_blank',
    question: '若 $2(x + 1) = 10$，则 $x = $ ____。',
    key: { answer: '4', explanation: '两边除以 2，得 $x + 1 = 5$。', point: '解一元一次方程' },
  },
  {
    question_type: 'short_answer',
    question: '什么叫做方程的解？',
    key: { answer: '使方程左右两边相等的未知数的值', explanation: '代入检验即可。', point: '方程的概念' },
  },
  {
    question_type: 'written',
    question: '甲、乙两地相距 180 km，一辆汽车以 60 km/h 的速度行驶，几小时到达？列方程解答。',
    key: { answer: '3', explanation: '设 $x$ 小时到达，则 $60x = 180$，$x = 3$。', point: '列方程解应用题' },
  },
]);

/**
 * Serves two papers, 'triangles' and 'revision', which hold the same object: changing it in place
 * would change both.
 */
const triangles = contentOf(30, [
  {
    question_type: 'choice',
    question: '下列条件中，不能判定两个三角形全等的是（　　）',
    options: { A: 'SSS', B: 'SAS', C: 'ASA', D: 'SSA' },
    key: { answer: 'D', explanation: '两边和其中一边的对角相等，不一定全等。', point: '全等三角形的判定' },
  },
  {
    question_type: 'written',
    question: '等腰三角形 $ABC$ 中，$AB = AC$，$\\angle A = 40^\\circ$，求 $\\angle B$ 的度数。',
    key: {
      answer: '70',
      explanation: '$(180^\\circ - 40^\\circ) \\div 2 = 70^\\circ$。',
      point: '等腰三角形',
    },
  },
]);

const fractions = contentOf(20, [
  {
    question_type: 'fill_in_blank',
    question: '化简：$\\dfrac{x^2 - 1}{x + 1} = $ ____（$x \\neq -1$）。',
    key: { answer: 'x-1', explanation: '分子分解为 $(x + 1)(x - 1)$。', point: '分式的化简' },
  },
  {
    question_type: 'short_answer',
    question: '分式 $\\dfrac{1}{x - 2}$ 在什么时候没有意义？',
    key: { answer: 'x=2', explanation: '分母不能为 0。', point: '分式的意义' },
  },
]);

/**
 * The finished papers of the teacher. The function that gives out homework accepts only entries of
 * this object, and paper_id is what ties an assignment to its paper.
 */
const ready = {
  triangles: { paper_id: 'triangles', title: '全等三角形小测', content: triangles },
  fractions: {
    paper_id: 'fractions',
    title: '八年级上册第十五章《分式》课后巩固与拓展提高练习（含期末易错题精选）',
    content: fractions,
  },
  revision: { paper_id: 'revision', title: '三角形综合练习', content: triangles },
  equations: { paper_id: 'equations', title: '一元一次方程单元测验', content: equations },
};

/**
 * The two missing fields are filled in by papersOf, which knows the owner and spaces out the
 * dates.
 */
type Written = Omit<Paper, 'owner' | 'created_at'>;

/** A person's papers: the finished ones, and one in every other state. */
function papersOf(owner: number, finished: Omit<Written, 'status'>[]): Paper[] {
  const error = 'wrong_questions_not_detected';
  const config = { grade: '八年级', subject: '数学', num_questions: 10, duration_min: 45 };
  // The owner's id is part of each paper_id, because two people get these same papers and the ids
  // must not clash.
  const papers: Written[] = [
    {
      paper_id: `writing-${owner}`,
      title: '',
      status: 'generating',
      config,
      turn_id: `turn-writing-${owner}`,
    },
    { paper_id: `draft-${owner}`, title: '期中复习卷', status: 'draft', content: equations },
    { paper_id: `failed-${owner}`, title: '错题重练', status: 'failed', error },
    ...finished.map((paper) => ({ ...paper, status: 'ready' as const })),
  ];
  // The first paper is an hour old and each next one three days older, so the first finished one,
  // at index 3, is nine days and an hour old.
  return papers.map((paper, index) => ({ ...paper, owner, created_at: now - hour - index * 3 * day }));
}

/** The student's own copy of a plan from the teacher, untouched for too long. */
const countsOf = (mastered: number, learning: number, untouched: number) => ({
  mastered,
  learning,
  new: untouched,
  total: mastered + learning + untouched,
});

/**
 * The counts are written by hand and must fit the modules: three points at 0.9 or more, two in
 * between and five at 0 make 3, 2 and 5, out of 10. Being 9 days old, the plan is past the 7 days
 * after which reports call it stalled.
 */
const givenPlan: LearningPath = {
  ...newPath('plan-equations', '方程与应用题提高计划'),
  map: {
    modules: [
      newModule('equation', '一元一次方程', { 移项: 1, 去括号: 0.95, 去分母: 0.9 }),
      newModule('system', '二元一次方程组', { 代入消元: 0.6, 加减消元: 0.25, 解的检验: 0 }),
      newModule('problem', '应用题', { 行程问题: 0, 工程问题: 0, 利润问题: 0, 配套问题: 0 }),
    ],
    counts: countsOf(3, 2, 5),
  },
  updated_at: now - 9 * day,
};

/** Paths of every kind, for the student who has the teacher's. */
const ownPaths: LearningPath[] = [
  {
    ...newPath('light', '光与影'),
    metadata: { emoji: '💡', goal: '弄懂影子为什么会变长，能解释生活中的光现象' },
    map: { modules: [newModule('l1', '光的传播', { 直线传播: 1, 影子: 0.5 })], counts: countsOf(1, 1, 0) },
    reviews: [{ id: 'r1', due: true, knowledge_point_name: '直线传播' }],
    learner_profile: { prior_knowledge: '学过光的反射', target_level: '能独立完成小实验' },
    updated_at: now - 2 * day,
  },
  {
    ...newPath('poems', '唐诗三十首'),
    metadata: { emoji: '📚' },
    map: { modules: [newModule('p1', '山水诗', { 王维: 1, 孟浩然: 1 })], counts: countsOf(2, 0, 0) },
    updated_at: now - 20 * day,
  },
  { ...newPath('python', 'Python 入门'), metadata: { emoji: '💻' }, updated_at: now - 30 * day },
  { ...newPath('summer', '暑假阅读'), metadata: { emoji: '📝', status: 'archived' } },
];

/**
 * Cloned for each holder and on each call, so that progress in one copy changes neither the other
 * copy nor the constants.
 */
export const samplePaths = () =>
  new Map([
    [yiming, structuredClone([givenPlan, ...ownPaths])],
    [teacher, structuredClone([givenPlan])],
  ]);

/** By their owners, too. */
export const sampleShelves = () => new Map([[teacher, teacherBooks()]]);

/** Between them, the first two students have homework in every state that there is. */
export function sampleSchool(): School {
  // Starts without assignments, so the ids that assign hands out begin at 1. A student's teachers
  // are set to match the teachers of the class, since rosters are read from the student and not
  // from the class.
  const school: School = {
    classes: [
      { id: 1, grade: '八年级', name: '2班', join_code: '428610', teachers: [teacher, colleague] },
      { id: 2, grade: '八年级', name: '5班', join_code: '735920', teachers: [teacher] },
      { id: 3, grade: '七年级', name: '1班', join_code: '160482', teachers: [teacher] },
    ],
    pupils: [
      { user_id: xiaoyu, real_name: '林小雨', class_id: 1, minutes: [25, 40, 0, 35, 20] },
      { user_id: yiming, real_name: '赵一鸣', class_id: 1, minutes: [0, 0, 0, 0, 15, 30] },
      { user_id: 1006, real_name: '孙若曦', class_id: 2, minutes: [50, 45, 60, 30] },
    ].map((pupil) => ({ ...pupil, teachers: pupil.class_id === 1 ? [teacher, colleague] : [teacher] })),
    subjects: { [teacher]: '数学', [colleague]: '英语' },
    papers: [
      ...papersOf(teacher, Object.values(ready)),
      ...papersOf(xiaoyu, [
        { paper_id: 'again', title: '方程专项练习', content: equations, parent_paper_id: 'practice' },
        { paper_id: 'practice', title: '方程专项练习', content: equations },
      ]),
    ],
    assignments: [],
    waiting: [],
  };

  /** Gives a paper to the students named in `work`, and says how far each of them has come. */
  function give(
    { paper_id, title, content }: (typeof ready)[keyof typeof ready],
    { daysAgo, dueInHours, class_id = 1 }: { daysAgo: number; dueInHours: number; class_id?: number | null },
    work: Record<number, Partial<ExamTask>>,
  ) {
    // Negative hours put the deadline in the past: -2 * 24 is two days ago.
    const task = { content, deadline_ts: now + dueInHours * hour };
    const gift = { teacher, kind: 'exam' as const, resource_ref: paper_id, title, class_id, task };
    // Number-like keys come out in ascending order however `work` is written, so 1001 is served
    // before 1005.
    const rows = assign(school, gift, Object.keys(work).map(Number));
    for (const row of rows) {
      // The assign call stamps the current time, so the date has to be set back afterwards.
      row.created_at = now - daysAgo * day;
      // Overwrites only the fields that are named. An empty object leaves the task untouched,
      // which shows as 'assigned' before the deadline and 'expired' after it.
      if (row.task) Object.assign(row.task, work[row.student_user_id]);
    }
    // These are the same objects that the school holds, so a caller can still change them there.
    return rows;
  }

  // Started but not handed in. With an answer saved, such a task still reads 'in_progress' after
  // its deadline.
  const begun = (answers: ExamTask['answers']) => ({ started_at: now - 30 * hour, answers });
  // Takes 1500 seconds over the paper and is marked 5 seconds after the hand-in. Callers that want
  // unmarked work override marked_at: a time in the future reads as 'grading', null as
  // 'submitted'.
  const handedIn = (daysAgo: number, answers: ExamTask['answers']) => {
    const submitted_at = now - daysAgo * day;
    return { started_at: submitted_at - 1500, submitted_at, marked_at: submitted_at + 5, answers };
  };
  // The correct answers to the equations paper by question number; a student's mistakes are spread
  // over them.
  const right = { 1: 'C', 2: 'false', 3: '4', 4: '使方程左右两边相等的未知数的值', 5: '3' };

  // Missed, given again, and marked; one came late.
  give(ready.equations, { daysAgo: 12, dueInHours: -9 * 24, class_id: null }, { [xiaoyu]: {} });
  give(
    ready.equations,
    { daysAgo: 5, dueInHours: -2 * 24 },
    {
      [xiaoyu]: handedIn(3, { ...right, 2: 'true', 4: '能让等式成立的数', 5: 'review' }),
      [yiming]: handedIn(1, { ...right, 5: 'AI failed' }),
    },
  );
  // Being marked, and waiting for it.
  give(
    ready.revision,
    { daysAgo: 2, dueInHours: 20 },
    {
      [xiaoyu]: { ...handedIn(0.1, { 1: 'D', 2: '70' }), marked_at: now + 365 * day },
      [yiming]: { ...handedIn(0.2, { 1: 'A', 2: '40' }), marked_at: null },
    },
  );
  // Overdue, but with an answer to hand in; and missed.
  give(ready.fractions, { daysAgo: 4, dueInHours: -5 }, { [xiaoyu]: begun({ 1: 'x-1' }), [yiming]: {} });
  // Taken back, and given to the whole class instead.
  for (const row of give(ready.triangles, { daysAgo: 1, dueInHours: 30, class_id: null }, { [xiaoyu]: {} })) {
    // Set after giving, as assign creates every row unrevoked.
    row.revoked = true;
  }
  // Carries the class, unlike the one taken back, so students who join class 1 later receive it as
  // well.
  give(ready.triangles, { daysAgo: 1, dueInHours: 30 }, { [xiaoyu]: {}, [yiming]: begun({ 1: 'D' }) });

  // These two skip the function above, as they have no task and need no earlier date.
  const byHand = { teacher, class_id: null };
  const reader = '八年级三班物理资料';
  assign(school, { ...byHand, kind: 'kb', resource_ref: reader, title: reader }, [xiaoyu]);
  const { path_id, name } = givenPlan;
  // The reference must equal the path_id of the plan in the student's samplePaths, because plansOf
  // finds the teacher who gave it by that match.
  assign(school, { ...byHand, kind: 'mastery', resource_ref: path_id, title: name }, [yiming]);
  return school;
}
