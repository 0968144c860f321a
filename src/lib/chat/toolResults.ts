import { first, list, number, record, text, type Json } from '@/lib/http';

import { isRecord } from './events';
import type {
  MathAnimatorResult,
  QuizQuestion,
  QuizQuestionType,
  ResultCode,
  StreamEvent,
  VisualizeResult,
} from './types';

const questionTypes = new Map<string, QuizQuestionType>([
  ['choice', 'choice'],
  ['multiple_choice', 'choice'],
  ['multiple-choice', 'choice'],
  ['mcq', 'choice'],
  ['concept', 'concept'],
  ['true_false', 'concept'],
  ['true-false', 'concept'],
  ['tf', 'concept'],
  ['judgement', 'concept'],
  ['fill_in_blank', 'fill_in_blank'],
  ['fill-in-the-blank', 'fill_in_blank'],
  ['fill_in_the_blank', 'fill_in_blank'],
  ['cloze', 'fill_in_blank'],
  ['written', 'written'],
  ['open_ended', 'written'],
  ['open-ended', 'written'],
  ['essay', 'written'],
  ['coding', 'coding'],
  ['code', 'coding'],
  ['programming', 'coding'],
]);

export const normalizeQuizQuestionType = (type: unknown): QuizQuestionType =>
  questionTypes.get(text(type).trim().toLowerCase().replace(/\s+/g, '_')) ?? 'short_answer';

export const isChoiceQuizQuestion = (type: unknown) => normalizeQuizQuestionType(type) === 'choice';
export const isConceptQuizQuestion = (type: unknown) => normalizeQuizQuestionType(type) === 'concept';

/** The key of the option that an answer names: by its key, by its text, or by both, as in "(A)" and "A. 42". */
export function optionNamed(answer: string, options: Json): string | undefined {
  const keys = Object.keys(options);
  const find = (name: string) =>
    keys.find((key) => plain(key) === plain(name)) ?? keys.find((key) => plain(options[key]) === plain(name));
  if (!answer.trim()) return undefined;
  const [, name = '', words] = /^\s*[([（【]?\s*(\w+)\s*[)\]）】.．:：、]+(.*)$/s.exec(answer) ?? [];
  const marked = keys.find((key) => plain(key) === plain(name));
  const isMarked = marked !== undefined && (!plain(words) || plain(words) === plain(options[marked]));
  return find(answer) ?? (isMarked ? marked : undefined);
}

const plain = (words: unknown) => text(words).trim().toLowerCase();

/** The option that a single answer names, in capitals; the answer itself where that is none of them. */
export function resolveChoiceAnswerKey(answer: unknown, options?: Json): string {
  const given = text(answer).trim();
  return options ? (optionNamed(given, options) ?? given).toUpperCase() : '';
}

export function resolveConceptAnswer(answer: unknown): 'true' | 'false' | '' {
  const given = text(typeof answer === 'boolean' ? String(answer) : answer)
    .trim()
    .toLowerCase();
  return given === 'true' || given === 'false' ? given : '';
}

/** The quiz of a finished turn. An empty one is still a quiz; nothing is given where there is none. */
export function extractQuizQuestions(result?: Json): QuizQuestion[] | undefined {
  const results = list(record(result?.summary).results);
  if (results.length === 0) return undefined;
  return results.flatMap((entry) => toQuizQuestion(record(entry).qa_pair ?? entry) ?? []);
}

/** The quiz as far as it has come, each question in its place. */
export function extractStreamingQuizQuestions(events: readonly StreamEvent[]): QuizQuestion[] | undefined {
  const found = new Map<string, { question: QuizQuestion; order: number }>();
  for (const { type, metadata } of events) {
    if (type !== 'content' || metadata.call_kind !== 'quiz_question_emitted') continue;
    const question = toQuizQuestion(metadata.qa_pair);
    if (!question) continue;
    const index = number(metadata.question_index, null);
    found.set(question.question_id || String(index), { question, order: index ?? found.size });
  }
  if (found.size === 0) return undefined;
  return [...found.values()].sort((one, other) => one.order - other.order).map(({ question }) => question);
}

function toQuizQuestion(value: unknown): QuizQuestion | undefined {
  const source = record(value);
  const question = text(source.question);
  if (!question) return undefined;
  return {
    question_id: text(source.question_id),
    question,
    question_type: normalizeQuizQuestionType(source.question_type),
    options: isRecord(source.options) ? optionTexts(source.options) : undefined,
    correct_answer: answerText(source.correct_answer),
    explanation: text(source.explanation),
    difficulty: text(source.difficulty) || undefined,
    concentration: text(source.concentration) || undefined,
  };
}

/** The texts of options by their keys. Some come as records that hold the text. */
export const optionTexts = (options: Json): Record<string, string> =>
  Object.fromEntries(Object.entries(options).map(([key, option]) => [key, optionText(option)]));

const optionText = (option: unknown) =>
  text(isRecord(option) ? first(option, 'text', 'content', 'body', 'label', 'value') : option);

/** True or false comes as a word or as itself. */
export const answerText = (answer: unknown) => (typeof answer === 'boolean' ? String(answer) : text(answer));

export function extractVisualizeResult(result: Json = {}): VisualizeResult | undefined {
  const { render_type } = result;
  if (render_type === 'manim_video' || render_type === 'manim_image') {
    const manim = extractMathAnimatorResult(result);
    return manim && { render_type, manim };
  }
  const code = toCode(result.code);
  if (!isPicture(render_type) || !code.content) return undefined;
  return {
    render_type,
    response: text(result.response),
    code,
    analysis: isRecord(result.analysis) ? result.analysis : { render_type },
    review: record(result.review),
  };
}

const pictures = ['svg', 'chartjs', 'mermaid', 'html'] as const;
const isPicture = (type: unknown): type is (typeof pictures)[number] => pictures.some((one) => one === type);

export function extractMathAnimatorResult(result: Json = {}): MathAnimatorResult | undefined {
  const { output_mode, summary } = result;
  const code = toCode(result.code, 'python');
  const timings = record(result.timings);
  const render = record(result.render);
  const artifacts = list(result.artifacts)
    .map(record)
    .filter((file) => 'type' in file && 'url' in file && 'filename' in file)
    .map(({ type, url, filename }) => ({ type: text(type), url: text(url), filename: text(filename) }));

  const hasMode = output_mode === 'image' || output_mode === 'video';
  const holdsAnything =
    artifacts.length > 0 ||
    code.content ||
    hasMode ||
    [timings, render].some((one) => Object.keys(one).length);
  if (!holdsAnything) return undefined;
  return {
    response: text(result.response),
    output_mode: output_mode === 'image' ? 'image' : 'video',
    code,
    artifacts,
    timings,
    render,
    summary: isRecord(summary) ? summary : undefined,
  };
}

const toCode = (value: unknown, language = ''): ResultCode => ({
  language: text(record(value).language, language),
  content: text(record(value).content),
});
