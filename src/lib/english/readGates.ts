import type { PendingWord, ReadStage } from './readGateClient';
import type { Exposure, Question, Session } from './session';

/** A word that has to be read aloud before the session goes on. */
export interface ReadGate {
  wordId: number;
  word: string;
  phonetic: string;
  stage: ReadStage;
  /** Left over from earlier. */
  isPending: boolean;
}

/** A new word is read aloud once its check was passed. */
export function gateAfterCheck({ readGate }: Session, { wordId, card }: Exposure): ReadGate | null {
  const phonetic = card.phonetic_us || card.phonetic_uk;
  return readGate && { wordId, word: card.word, phonetic, stage: 'learning', isPending: false };
}

/** So is one that was known in the last round of a quiz and, where the server wants it, in a review. */
export function gateAfterQuestion({ readGate }: Session, answered: Question): ReadGate | null {
  const { item, question, feedback } = answered;
  if (!readGate || !feedback?.correct) return null;
  const isLastRound = item.kind === 'quiz_round' && item.round_no === 3;
  const isReview = item.kind === 'review' || item.kind === 'consolidate';
  if (!isLastRound && !(isReview && readGate.review_enabled)) return null;
  return {
    wordId: item.word_id,
    word: question.answer,
    phonetic: question.phonetic,
    stage: isLastRound ? 'quiz' : 'review',
    isPending: false,
  };
}

export const pendingGate = ({ word_id, word, phonetic_us, phonetic_uk }: PendingWord): ReadGate => ({
  wordId: word_id,
  word,
  phonetic: phonetic_us || phonetic_uk,
  stage: 'review',
  isPending: true,
});
