import type { Translate } from '@/i18n';
import { isConceptQuizQuestion, normalizeQuizQuestionType, resolveConceptAnswer } from '@/lib/chat';

import type { QuestionEntry } from './client';

/** Where questions come from, in the order in which a person chooses among them. */
export const questionSources = [
  'quiz',
  'focus_check',
  'qualitative',
  'keen_question',
  'mastery_path',
  'partner_chat',
  'book',
  'immersive_reading',
  'import',
  'ai_assessment',
] as const;

export const scoreTrends = ['new', 'improved', 'declined', 'unchanged'] as const;

// What the app doesn't know yet shows as the server names it.
export const sourceLabel = (t: Translate, source: string) => t(`questions.src_${source}`, inWords(source));
export const trendLabel = (t: Translate, trend: string) => t(`questions.trend_${trend}`, inWords(trend));
export const difficultyLabel = (t: Translate, difficulty: string) =>
  t(`quiz.difficulty_${difficulty.toLowerCase()}`, inWords(difficulty));

export function typeLabel(t: Translate, type: string): string {
  const kind = isMultipleChoice(type) ? 'choice' : normalizeQuizQuestionType(type);
  // Whatever isn't known counts as that.
  const name = kind === 'short_answer' ? type.trim().toLowerCase().replace(/\s+/g, '_') : kind;
  return t(`quiz.type_${name}`, inWords(type));
}

/** Whether it is a statement, to be called true or false. */
export const isStatement = ({ question_type, options }: QuestionEntry) =>
  isConceptQuizQuestion(question_type) && Object.keys(options).length === 0;

/** An answer to read: what is true or false is so in words. */
export function answerLabel(t: Translate, entry: QuestionEntry, answer: string): string {
  const truth = isStatement(entry) && resolveConceptAnswer(answer);
  return truth ? t(`chat.${truth}_label`) : answer;
}

/** Whether several options may be right at once. */
export const isMultipleChoice = (type: string) => /^(?:multi_choice|multiple_select)$/i.test(type);

const inWords = (name: string) => name.replace(/_/g, ' ');
