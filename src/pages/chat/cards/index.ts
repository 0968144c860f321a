import type { Translate } from '@/i18n';
import type { ChatMessageView, StreamEvent } from '@/lib/chat';
import type { Markup } from '@/pages/kit/markup';

import { animationCard, drawingCard } from './drawing';
import { outlineCard } from './outline';
import { questionsCard } from './questions';
import { quizCard } from './quiz';

/** What an answer shows beside its text: a quiz, a drawing, an outline, questions of the tutor's own. */
export function buildCards(row: ChatMessageView, t: Translate): Markup[] {
  const { quizQuestions, quizAnswers, visualizeResult, mathAnimatorResult, outlinePreview, askUserCard } =
    row;
  const cards: Markup[] = [];
  if (quizQuestions?.length) cards.push(quizCard(quizQuestions, quizAnswers ?? [], turnOf(row.events), t));
  if (visualizeResult) cards.push(drawingCard(visualizeResult, t));
  if (mathAnimatorResult) cards.push(animationCard(mathAnimatorResult, t));
  if (outlinePreview?.length) cards.push(outlineCard(row, t));
  if (askUserCard) cards.push(questionsCard(askUserCard, t));
  return cards;
}

/** Quizzes are told apart by their turn, since their questions are often numbered alike. */
export const turnOf = (events: readonly StreamEvent[]) =>
  events.find(({ turn_id }) => turn_id)?.turn_id ?? '';

/** A drawing or an animation brings its own pictures, so that the attached ones would only repeat them. */
export const standsAlone = (row: ChatMessageView) =>
  row.visualizeResult !== undefined || row.mathAnimatorResult !== undefined;
