import type { WordQuestion } from './client';
import { cleanDef } from './wordTexts';

/** Whether an option is the right one, whatever its capitals and the blanks around it. */
export function isRightOption(
  { question_type, answer, definition_zh }: WordQuestion,
  option: string,
): boolean {
  return plain(option) === plain(question_type === 'form_pick' ? answer : definition_zh);
}

/** What to show someone who was wrong. */
export function answerKeyText({ question_type, answer, definition_zh }: WordQuestion): string {
  return question_type === 'audio_pick' || question_type === 'word_to_cn' ? cleanDef(definition_zh) : answer;
}

/** Forgives one missing, extra or wrong letter. Keyboards for Chinese may type letters of full width. */
export function spellCorrect(typed: string, answer: string): boolean {
  const word = plain(halfWidth(typed));
  return word !== '' && isAlmost(word, plain(halfWidth(answer)));
}

const plain = (word: string) => word.trim().toLowerCase();

const halfWidth = (word: string) =>
  word.replace(/[\uFF01-\uFF5E]/g, (letter) => String.fromCharCode(letter.charCodeAt(0) - 0xfee0));

/** Whether it takes at most one letter more, less or replaced to make one word into the other. */
function isAlmost(word: string, other: string): boolean {
  let same = 0;
  while (same < word.length && word[same] === other[same]) same += 1;
  const [rest, otherRest] = [word.slice(same), other.slice(same)];
  return (
    rest === otherRest ||
    rest.slice(1) === otherRest.slice(1) ||
    rest.slice(1) === otherRest ||
    rest === otherRest.slice(1)
  );
}
