/** What a person sees as one character: a letter with its marks, a flag, or an emoji of several joined parts. */
const character =
  '(?:\\p{RI}{2}|[^])(?:\\p{M}|\\p{Emoji_Modifier}|\\u200D\\p{Extended_Pictographic}|[\\u{E0020}-\\u{E007F}])*';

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
