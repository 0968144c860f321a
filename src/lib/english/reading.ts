import type { ShadowReadResult } from './shadowClient';

/** A word of a sentence that was read aloud, and how it sounded. */
export interface ReadWord {
  word: string;
  /** What was said in its place. */
  heard: string;
  look: 'good' | 'middling' | 'bad' | 'missing';
  /** From 0 to 100, where it could be better. */
  score?: number;
}

/** From here on, a word sounds as it should. */
const goodScore = 85;

export function readWords({ diff, pronunciation }: ShadowReadResult): ReadWord[] {
  const scores = new Map(pronunciation?.words.map(({ word, score }) => [word, score]));
  return diff.map(({ word, state, heard }) => {
    if (state === 'replaced') return { word, heard, look: 'middling' };
    if (state !== 'ok') return { word, heard: '', look: state === 'missing' ? 'missing' : 'bad' };
    const score = scores.get(word.toLowerCase());
    if (score === undefined || score >= goodScore) return { word, heard: '', look: 'good' };
    return { word, heard: '', look: score < 60 ? 'bad' : 'middling', score };
  });
}

/** What would help most, four words at most. */
export const pronunciationTips = ({ pronunciation }: ShadowReadResult) =>
  (pronunciation?.words ?? []).filter(({ score, tip }) => score < goodScore && tip).slice(0, 4);
