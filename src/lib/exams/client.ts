import { optionTexts } from '@/lib/chat';
import { list, number, record, requestJson, segment, send, text, thing, type Json } from '@/lib/http';

/** An exam paper as lists show it. */
export interface ExamPaper {
  paper_id: string;
  /** May be empty. */
  title: string;
  /** "generating", "draft" until its owner has reviewed it, "ready" or "failed". */
  status: string;
  /** Unix seconds. */
  created_at: number | undefined;
  /** The paper that this one was made anew from, if any. */
  parent_paper_id: string;
}

/** With all that is in it. */
interface OpenExamPaper extends ExamPaper {
  /** The turn that writes the paper, while it is generating. */
  turn_id: string;
  /** A code or a text that says why it failed. */
  error: string;
  /** What it was made from. A paper without it can't be made again. */
  config: Json | null;
  /** `null` until it is written. */
  paper: ExamPaperContent | null;
}

/** Titles, instructions and questions may hold formulas. */
export interface ExamPaperContent {
  title: string;
  grade: string;
  subject: string;
  /** What the head of the printed paper asks for, such as the name. */
  header_fields: string[];
  duration_min: number | undefined;
  total_score: number | undefined;
  sections: ExamSection[];
}

export interface ExamSection {
  title: string;
  instruction: string;
  /** For its questions that have none of their own; so is the score. */
  question_type: string;
  score_per_question: number;
  questions: ExamQuestion[];
}

export interface ExamQuestion {
  /** Counted through the whole paper; 0 where the server gave none. */
  number: number;
  question: string;
  question_type: string;
  score: number;
  /** By letter, in the order to show them. */
  options: Record<string, string> | null;
  /** "easy", "medium", "hard", or empty for automatic. */
  difficulty: string;
  /** Stays the same in every copy of the paper; may be empty. */
  question_id: string;
}

export interface ExamPage {
  items: ExamPaper[];
  /** How many papers the person has in all, where the server says so. */
  total: number | undefined;
}

const path = '/api/exam-papers';

export async function listExams({ limit = 20, offset = 0 } = {}): Promise<ExamPage> {
  const page = record(await requestJson(path, { query: { limit, offset } }));
  return { items: list(page.items).map(toExamPaper), total: number(page.total, undefined) };
}

export async function getExam(paperId: string): Promise<OpenExamPaper> {
  const paper = thing(await requestJson(`${path}/${segment(paperId)}`), 'paper_id');
  return {
    ...toExamPaper(paper),
    turn_id: text(paper.turn_id),
    error: text(paper.error),
    config: paper.config ? record(paper.config) : null,
    paper: toExamContent(paper.paper),
  };
}

export async function renameExam(paperId: string, title: string): Promise<void> {
  await send(`${path}/${segment(paperId)}`, { method: 'PATCH', body: { title } });
}

export async function deleteExam(paperId: string): Promise<void> {
  await send(`${path}/${segment(paperId)}`, { method: 'DELETE' });
}

export interface AssembleEdit {
  number: number;
  question: string;
  options: Record<string, string> | null;
  difficulty: string;
}

/** Makes the final paper of a draft, with all of its questions as they were edited. */
export async function assembleExam(paperId: string, questions: readonly AssembleEdit[]): Promise<void> {
  await send(`${path}/${segment(paperId)}/assemble`, { body: { questions } });
}

/** Also for papers that come with something else, such as homework. `null` where there is nothing to read. */
export function toExamContent(value: unknown): ExamPaperContent | null {
  const paper = record(value);
  if (!Array.isArray(paper.sections)) return null;
  return {
    title: text(paper.title),
    grade: text(paper.grade),
    subject: text(paper.subject),
    header_fields: list(paper.header_fields).map((field) => text(field)),
    duration_min: number(paper.duration_min, undefined),
    total_score: number(paper.total_score, undefined),
    sections: paper.sections.map(record).map((section) => ({
      title: text(section.title),
      instruction: text(section.instruction),
      question_type: text(section.question_type),
      score_per_question: number(section.score_per_question),
      questions: list(section.questions).map(record).map(toQuestion),
    })),
  };
}

/** All questions in their order, with what their section says for those that don't say it themselves. */
export const flattenExamQuestions = ({ sections }: Pick<ExamPaperContent, 'sections'>): ExamQuestion[] =>
  sections.flatMap(({ questions, question_type, score_per_question }) =>
    questions.map((question) => ({
      ...question,
      question_type: question.question_type || question_type,
      score: question.score > 0 ? question.score : score_per_question,
    })),
  );

function toExamPaper(value: unknown): ExamPaper {
  const paper = record(value);
  return {
    paper_id: text(paper.paper_id),
    title: text(paper.title),
    status: text(paper.status),
    created_at: number(paper.created_at, undefined),
    parent_paper_id: text(paper.parent_paper_id),
  };
}

const toQuestion = (question: Json): ExamQuestion => ({
  number: number(question.number),
  question: text(question.question),
  question_type: text(question.question_type),
  score: number(question.score),
  options: toOptions(question.options),
  difficulty: text(question.difficulty),
  question_id: text(record(question.metadata).question_id),
});

/** A list counts too: its options are numbered from 0. */
function toOptions(value: unknown): ExamQuestion['options'] {
  const options = optionTexts(Array.isArray(value) ? { ...value } : record(value));
  return Object.keys(options).length ? options : null;
}
