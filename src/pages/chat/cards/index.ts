import type { Translate } from '@/i18n';
import type { ChatMessageView } from '@/lib/chat';
import type { Markup } from '@/pages/markup';

/** What an answer shows beside its text: a quiz, a drawing, an outline, questions of the tutor's own. */
export function buildCards(row: ChatMessageView, t: Translate): Markup[] {
  return [];
}

/** A drawing or an animation brings its own pictures, so that the attached ones would only repeat them. */
export const standsAlone = (row: ChatMessageView) =>
  row.visualizeResult !== undefined || row.mathAnimatorResult !== undefined;
