import type { TextKey } from '@/i18n';
import { list, number, text, type Json } from '@/lib/http';

export const EXAM_QUESTION_TYPES = ['choice', 'concept', 'fill_in_blank', 'short_answer', 'written'] as const;
export type ExamQuestionType = (typeof EXAM_QUESTION_TYPES)[number];

export const EXAM_MAX_QUESTIONS = 25;
const EXAM_TOTAL_SCORE = 100;
export const EXAM_KB_REF_MAX = 5;
const longestRef = 120;

type Counts = Readonly<Partial<Record<ExamQuestionType, number>>>;

/** What someone wants of a new paper. */
export interface ExamForm {
  prompt: string;
  grade: string;
  subject: string;
  num_questions: number;
  /** "easy", "medium", "hard", or empty for automatic. */
  difficulty: string;
  /** In the order in which they were chosen; none leaves them to the server. */
  question_types: readonly ExamQuestionType[];
  /** Only where there are two types or more. */
  per_type_counts: Counts;
  duration_min: number;
}

export const DEFAULT_EXAM_FORM: ExamForm = {
  prompt: '',
  grade: '',
  subject: '',
  num_questions: 10,
  difficulty: '',
  question_types: [],
  per_type_counts: {},
  duration_min: 90,
};

/** The counts as they are where they add up, else spread evenly. */
export function rebalanceCounts(types: readonly ExamQuestionType[], total: number, counts: Counts): Counts {
  if (types.length < 2) return {};
  const target = Math.max(types.length, total);
  const own = types.map((type) => Math.floor(counts[type] ?? 0));
  const fits = own.every((count) => count >= 1) && own.reduce((sum, count) => sum + count, 0) === target;
  const even = Math.floor(target / types.length);
  const spread = types.map((_, index) => even + Number(index < target % types.length));
  return Object.fromEntries(types.map((type, index) => [type, (fits ? own : spread)[index]]));
}

/** Keeps number and types of the questions in agreement. */
export function changeExamForm(form: ExamForm, changes: Partial<ExamForm>): ExamForm {
  const next = { ...form, ...changes };
  const { question_types: types } = next;
  const num_questions = types.length < 2 ? next.num_questions : Math.max(next.num_questions, types.length);
  return {
    ...next,
    num_questions,
    per_type_counts: rebalanceCounts(types, num_questions, next.per_type_counts),
  };
}

/** Another count of one type changes the whole, within what a paper holds. */
export function changeTypeCount(form: ExamForm, type: ExamQuestionType, count: number): ExamForm {
  const per_type_counts = { ...form.per_type_counts, [type]: count };
  const total = Object.values(per_type_counts).reduce((sum, one) => sum + one, 0);
  return total > EXAM_MAX_QUESTIONS ? form : changeExamForm(form, { per_type_counts, num_questions: total });
}

export function validateExamForm({ prompt, num_questions, question_types }: ExamForm): TextKey[] {
  const errors: TextKey[] = [];
  if (!prompt.trim()) errors.push('exam.error.prompt_required');
  if (!(num_questions >= 1)) errors.push('exam.error.count_min');
  if (num_questions > EXAM_MAX_QUESTIONS) errors.push('exam.error.count_max');
  if (question_types.length > num_questions) errors.push('exam.error.count_per_type');
  return errors;
}

/** The first few that can be sent, each once, and how many are too long for it. */
export function normalizeKbRefs(values: unknown): { refs: string[]; droppedLong: number } {
  const refs: string[] = [];
  let droppedLong = 0;
  for (const value of list(values)) {
    const ref = text(value).trim();
    if (ref.length > longestRef) droppedLong += 1;
    else if (ref && !refs.includes(ref)) refs.push(ref);
    if (refs.length === EXAM_KB_REF_MAX) break;
  }
  return { refs, droppedLong };
}

const within = (value: number, least: number, most: number, usual: number) =>
  Math.min(most, Math.max(least, Math.floor(value) || usual));

/** The form as the server takes it. */
export function buildExamConfig(form: ExamForm, parentPaperId = '', kbRefs: readonly string[] = []) {
  const num_questions = within(form.num_questions, 1, EXAM_MAX_QUESTIONS, 1);
  const sum = Object.values(form.per_type_counts).reduce((total, count) => total + count, 0);
  const { refs } = normalizeKbRefs(kbRefs);
  return {
    prompt: form.prompt.trim(),
    grade: form.grade.trim(),
    subject: form.subject.trim(),
    num_questions,
    difficulty: form.difficulty === 'auto' ? '' : form.difficulty,
    question_types: form.question_types,
    per_type_counts: form.question_types.length > 1 && sum === num_questions ? form.per_type_counts : {},
    duration_min: within(form.duration_min, 10, 180, 90),
    total_score: EXAM_TOTAL_SCORE,
    parent_paper_id: parentPaperId,
    flow: 'review',
    ...(refs.length > 0 && { kb_refs: refs }),
  };
}

/** What an earlier paper was made from. */
export function formFrom(config: Json): ExamForm {
  const types = list(config.question_types).map(String);
  const question_types = EXAM_QUESTION_TYPES.filter((type) => types.includes(type));
  const counts = Object.entries(config.per_type_counts ?? {}).map(([type, count]) => [type, number(count)]);
  return {
    prompt: text(config.prompt),
    grade: text(config.grade),
    subject: text(config.subject),
    num_questions: number(config.num_questions) || 10,
    difficulty: text(config.difficulty),
    question_types: question_types.toSorted((one, other) => types.indexOf(one) - types.indexOf(other)),
    per_type_counts: Object.fromEntries(counts),
    duration_min: number(config.duration_min) || 90,
  };
}

/** What still stands as at first takes the earlier paper's setting. */
export function fillFrom(earlier: ExamForm, form: ExamForm, first: ExamForm): ExamForm {
  const settingOf = <Key extends keyof ExamForm>(key: Key): ExamForm[Key] =>
    JSON.stringify(form[key]) === JSON.stringify(first[key]) ? earlier[key] : form[key];
  // Counts that someone has seen and left, or chosen, stay with their sum.
  const hasCounts = form.question_types.length > 1;
  return changeExamForm(form, {
    prompt: settingOf('prompt'),
    grade: settingOf('grade'),
    subject: settingOf('subject'),
    num_questions: hasCounts ? form.num_questions : settingOf('num_questions'),
    difficulty: settingOf('difficulty'),
    question_types: settingOf('question_types'),
    per_type_counts: settingOf('per_type_counts'),
    duration_min: settingOf('duration_min'),
  });
}
