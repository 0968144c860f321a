import { questionsOf, type PaperContent, type PaperQuestion } from '../exams';
import { nowSeconds } from '../requests';

/** A student's work on a paper that a teacher gave out. All times are in Unix seconds. */
export interface ExamTask {
  /** The paper as it was on that day: later changes don't reach the student. */
  content: PaperContent;
  deadline_ts: number | null;
  started_at: number | null;
  submitted_at: number | null;
  /** When the marks come out; `null` until the marking has begun. */
  marked_at: number | null;
  /** By the question's number. */
  answers: Record<string, string>;
}

/** How one answer was marked. */
export interface Mark {
  question: PaperQuestion;
  answer: string;
  verdict: 'correct' | 'partial' | 'incorrect' | 'needs_review' | 'ai_failed';
  earned: number;
}

const markingSeconds = 3;

/** How much of a question's score an answer earns, where it earns any. */
const shares: Partial<Record<Mark['verdict'], number>> = { correct: 1, partial: 0.5 };

export const newTask = ({ content, deadline_ts }: Pick<ExamTask, 'content' | 'deadline_ts'>): ExamTask => ({
  content: structuredClone(content),
  deadline_ts,
  started_at: null,
  submitted_at: null,
  marked_at: null,
  answers: {},
});

export const isOver = ({ deadline_ts }: Pick<ExamTask, 'deadline_ts'>, now = nowSeconds()) =>
  deadline_ts !== null && deadline_ts <= now;

/** After the deadline, what was answered can still be handed in; without an answer it is over. */
export function statusOf(task: ExamTask, now = nowSeconds()) {
  if (task.submitted_at === null) {
    if (isOver(task, now) && !Object.keys(task.answers).length) return 'expired';
    return task.started_at === null ? 'assigned' : 'in_progress';
  }
  if (task.marked_at === null) return 'submitted';
  return task.marked_at > now ? 'grading' : 'graded';
}

/** Choices and blanks are marked at once, what was written in own words a little later. */
export function handIn(task: ExamTask, answers: ExamTask['answers'], now = nowSeconds()) {
  const waits = questionsOf(task.content).some((question) => !isObjective(question));
  Object.assign(task, { answers, submitted_at: now, marked_at: now + (waits ? markingSeconds : 0) });
}

export const marksOf = ({ content, answers }: ExamTask): Mark[] =>
  questionsOf(content).map((question) => {
    const answer = answers[question.number] ?? '';
    const verdict = verdictOn(question, answer);
    return { question, answer, verdict, earned: question.score * (shares[verdict] ?? 0) };
  });

/** Of written answers, "review" waits for a teacher, "ai failed" was not marked, and any other is half right. */
function verdictOn(question: PaperQuestion, answer: string): Mark['verdict'] {
  const given = plain(answer);
  if (given === plain(question.key.answer)) return 'correct';
  if (given === '' || isObjective(question)) return 'incorrect';
  if (given === 'review') return 'needs_review';
  return given === 'aifailed' ? 'ai_failed' : 'partial';
}

const isObjective = ({ question_type }: PaperQuestion) =>
  ['choice', 'concept', 'fill_in_blank'].includes(question_type);

const plain = (answer: string) => answer.replace(/\s/g, '').toLowerCase();
