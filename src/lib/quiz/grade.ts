/*
 * Decides whether a given answer matches the right one: choices by the option key both resolve to,
 * concepts by truth value, the rest as text without regard to case or outer spaces.
 */
import {
  isChoiceQuizQuestion,
  isConceptQuizQuestion,
  resolveChoiceAnswerKey,
  resolveConceptAnswer,
} from '@/lib/chat';
import type { Json } from '@/lib/http';

/** What grading needs of a question. */
interface GradedQuestion {
  question_type: string;
  options?: Json;
  correct_answer: string;
}

export function isCorrectAnswer(
  { question_type, options, correct_answer }: GradedQuestion,
  answer: string,
): boolean {
  const given = answer.trim();
  if (isChoiceQuizQuestion(question_type) && options && Object.keys(options).length > 0) {
    return resolveChoiceAnswerKey(given, options) === resolveChoiceAnswerKey(correct_answer, options);
  }
  if (isConceptQuizQuestion(question_type)) {
    const truth = resolveConceptAnswer(correct_answer);
    // Without the test for `''`, two answers that both resolve to `''` would count as equal.
    return truth !== '' && resolveConceptAnswer(given) === truth;
  }
  return given.toLowerCase() === correct_answer.trim().toLowerCase();
}
