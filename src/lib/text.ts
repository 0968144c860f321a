/** Accents, the circles and keycaps around characters, and the signs that choose one of several forms. */
const marks = '\\u0300-\\u036F\\u20D0-\\u20FF\\u3099\\u309A\\uFE00-\\uFE0F\\u{E0100}-\\u{E01EF}';
/** Skin tones, and the letters that tell one regional flag from another. */
const emojiParts = '\\u{1F3FB}-\\u{1F3FF}\\u{E0020}-\\u{E007F}';
const flag = '[\\u{1F1E6}-\\u{1F1FF}]{2}';

/** What a person sees as one character. The phone's engine has no `Intl.Segmenter`. */
const character = `(?:${flag}|[^])(?:[${marks}${emojiParts}]|\\u200D[^])*`;

export function firstCharacters(text: string, count: number): string {
  return new RegExp(`^(?:${character}){0,${count}}`, 'u').exec(text)?.[0] ?? '';
}

/** Cuts a text that is longer than `count` characters and ends it with "…". */
export function cut(text: string, count: number): string {
  const start = firstCharacters(text, count);
  return start.length < text.length ? `${start}…` : text;
}

/** The letter that stands for a name in its avatar. */
export function initial(name: string | null | undefined): string {
  return firstCharacters((name ?? '').trim(), 1).toUpperCase() || '?';
}

/** A text without its breaks and other wide blanks. */
export const onOneLine = (words: string) => words.replace(/\s+/g, ' ').trim();

/** A choice and what was added to it, as one answer. */
export const joinAnswer = (...parts: string[]): string =>
  parts
    .map((part) => part.trim())
    .filter(Boolean)
    .join('；');

/** Chinese has no slanted letters: its emphasis is shown in other ways. */
export const hasChinese = (text: string) => /[\u3400-\u9fff]/.test(text);

/** The beginning of a text that may have `most` units. Half a character is left out, since servers refuse such texts. */
export const startWithin = (text: string, most: number) =>
  text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '');

/** The same for its end. */
export const endWithin = (text: string, most: number) => text.slice(-most).replace(/^[\uDC00-\uDFFF]/, '');
