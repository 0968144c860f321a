import { answerText } from '@/lib/chat';
import { flattenExamQuestions, toExamContent } from '@/lib/exams/client';
import { list, number, readMs, record, requestJson, segment, send, text, thing } from '@/lib/http';

/** A paper that a teacher gave to the student, as the board shows it. All times are in Unix seconds. */
export interface StudentTaskRow {
  id: number;
  title: string;
  /** "assigned", "in_progress", "submitted", "grading", "graded" or "expired". */
  status: string;
  deadlineTs: number | null;
  answered: number;
  total: number;
  /** Such as "85/100", once it is graded. */
  scoreText: string | null;
  gradedTs: number | null;
  submittedTs: number | null;
  subject: string;
  totalScore: number | null;
  durationMin: number | null;
  teacherDisplay: string;
}

/** Something else that a teacher opened to the student. */
export interface StudentResource {
  id: number;
  kind: 'kb' | 'book' | 'mastery';
  /** The id of the book or the learning path. */
  resourceRef: string;
  title: string;
  teacherDisplay: string;
  createdAt: number | null;
}

/** The same paper, opened. */
export interface StudentExamTask {
  id: number;
  title: string;
  status: string;
  deadlineTs: number | null;
  startedTs: number | null;
  submittedTs: number | null;
  total: number;
  /** What the server has saved so far. */
  answers: ExamAnswerMap;
  questions: StudentExamQuestion[];
  totalScore: number | null;
  subject: string;
  teacherDisplay: string;
  paperId: string;
}

export interface StudentExamQuestion {
  /** Names it among the answers. */
  qid: string;
  /** The number to show. */
  no: number;
  type: string;
  /** Like the options, it may hold formulas. */
  stem: string;
  options: { label: string; text: string }[];
  /** 0 where unknown. */
  score: number;
  /** Marked without an AI. */
  objective: boolean;
}

/** By the question's `qid`: an option's label, "true" or "false", or what was written. */
export type ExamAnswerMap = Readonly<Record<string, string>>;

const PENDING_TASK_STATUSES = ['assigned', 'in_progress', 'submitted', 'grading'];
const STUDENT_RESOURCE_KINDS = ['kb', 'book', 'mastery'] as const;
const OBJECTIVE_TYPES = ['choice', 'concept', 'fill_in_blank'];

const path = '/api/student/exam-tasks';
const taskPath = (id: number) => `${path}/${segment(id)}`;

/** The id in an address; 0 where it holds none. */
export function taskIdOf(sid: string): number {
  const id = Math.trunc(number(sid));
  return id > 0 ? id : 0;
}

/** "pending" gives what is to do or being marked, "history" what is over. */
export async function listExamTasks(status: 'pending' | 'history'): Promise<StudentTaskRow[]> {
  const answer = await requestJson(path, { query: { status } });
  return status === 'pending' ? toPending(answer) : toGrades(answer);
}

export async function fetchStudentResources(): Promise<StudentResource[]> {
  return toResources(await requestJson('/api/student/resources'));
}

export async function getExamTask(id: number): Promise<StudentExamTask> {
  return toTask(thing(await requestJson(taskPath(id)), 'id'));
}

/** The server takes no answers before. */
export async function startExamTask(id: number): Promise<StudentExamTask> {
  return toTask(thing(await requestJson(`${taskPath(id)}/start`, { body: {}, waitMs: readMs }), 'id'));
}

export async function saveExamProgress(id: number, answers: ExamAnswerMap): Promise<void> {
  const body = { answers: withoutBlanks(answers) };
  await send(`${taskPath(id)}/progress`, { method: 'PUT', body, waitMs: readMs });
}

export async function submitExamTask(id: number, answers: ExamAnswerMap): Promise<void> {
  const body = { answers: withoutBlanks(answers) };
  await send(`${taskPath(id)}/submit`, { body, waitMs: readMs });
}

/** Answers that were taken back are blank. */
const withoutBlanks = (answers: ExamAnswerMap): ExamAnswerMap =>
  Object.fromEntries(Object.entries(answers).filter(([, answer]) => answer.trim()));

/** What is due first comes first. */
function toPending(answer: unknown): StudentTaskRow[] {
  const dueOf = ({ deadlineTs }: StudentTaskRow) => deadlineTs ?? Infinity;
  return list(answer, 'tasks')
    .map(toRow)
    .filter(({ status }) => PENDING_TASK_STATUSES.includes(status))
    .sort((one, other) => compare(dueOf(one), dueOf(other)) || one.id - other.id);
}

/** The newest first. Of a paper that was given several times, only the last marks count. */
function toGrades(answer: unknown): StudentTaskRow[] {
  const rows = list(answer, 'tasks')
    .map((item) => ({ row: toRow(item), paperId: text(record(item).paper_id) }))
    .filter(({ row }) => row.status === 'graded' || row.status === 'expired')
    .sort(({ row: one }, { row: other }) =>
      one.gradedTs === null && other.gradedTs === null
        ? other.id - one.id
        : compare(other.gradedTs ?? -Infinity, one.gradedTs ?? -Infinity),
    );
  const seen = new Set<string>();
  return rows.flatMap(({ row, paperId }) => {
    if (row.status === 'expired') return [row];
    const key = paperId ? `p:${paperId}` : `t:${row.title}`;
    if (seen.has(key)) return [];
    seen.add(key);
    return [row];
  });
}

/** The newest first, each once. */
function toResources(answer: unknown): StudentResource[] {
  const found = new Map<string, StudentResource>();
  for (const item of list(answer, 'resources')) {
    const resource = record(item);
    const kind = STUDENT_RESOURCE_KINDS.find((one) => one === text(resource.kind).trim());
    const id = number(resource.id);
    const resourceRef = text(resource.resource_ref).trim();
    const key = resourceRef ? `${kind}:${resourceRef}` : `id:${id}`;
    if (!kind || found.has(key)) continue;
    found.set(key, {
      id,
      kind,
      resourceRef,
      title: text(resource.title).trim(),
      teacherDisplay: text(resource.teacher_display).trim(),
      createdAt: number(resource.created_at, null),
    });
  }
  return [...found.values()].sort(
    (one, other) => compare(other.createdAt ?? -1, one.createdAt ?? -1) || other.id - one.id,
  );
}

/** Also for numbers without end, whose difference is none. */
const compare = (one: number, other: number) => (one === other ? 0 : one < other ? -1 : 1);

function toRow(item: unknown): StudentTaskRow {
  const row = record(item);
  const paper = record(row.paper);
  const score = number(row.score, null);
  const most = number(row.max_score);
  const isGraded = text(row.status).trim() === 'graded';
  return {
    ...shared(item),
    answered: count(row.answered),
    total: count(row.total),
    scoreText: isGraded && score !== null ? (most > 0 ? `${score}/${most}` : String(score)) : null,
    gradedTs: number(row.graded_at, null),
    durationMin: number(paper.duration_min, null),
  };
}

function toTask(answer: unknown): StudentExamTask {
  const task = record(answer);
  const questions = toQuestions(task.paper);
  return {
    ...shared(answer),
    startedTs: number(task.started_at, null),
    total: questions.length || count(task.total),
    answers: withoutBlanks(
      Object.fromEntries(
        Object.entries(record(task.answers)).map(([qid, value]) => [qid, answerText(value)]),
      ),
    ),
    questions,
    paperId: text(task.paper_id).trim(),
  };
}

/** What the server tells of a task in both shapes. */
function shared(item: unknown) {
  const task = record(item);
  const paper = record(task.paper);
  const deadline = number(task.deadline_ts);
  return {
    id: number(task.id),
    title: text(task.paper_title).trim() || text(task.paper_id).trim(),
    status: text(task.status).trim(),
    deadlineTs: deadline > 0 ? deadline : null,
    submittedTs: number(task.submitted_at, null),
    subject: text(paper.subject).trim(),
    totalScore: number(paper.total_score, null),
    teacherDisplay: text(task.teacher_display).trim(),
  };
}

function toQuestions(paper: unknown): StudentExamQuestion[] {
  const content = toExamContent(paper);
  if (!content) return [];
  return flattenExamQuestions(content).map((question, index) => {
    const own = Math.trunc(question.number);
    const type = question.question_type.trim();
    return {
      qid: question.question_id.trim() || (own > 0 ? String(own) : `q${index + 1}`),
      no: own > 0 ? own : index + 1,
      type,
      stem: question.question,
      options: Object.entries(question.options ?? {}).map(([label, option]) => ({ label, text: option })),
      score: question.score,
      objective: OBJECTIVE_TYPES.includes(type),
    };
  });
}

const count = (value: unknown) => Math.max(0, Math.trunc(number(value)));
