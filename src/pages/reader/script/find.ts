/**
 * A passage may be quoted with other blanks than the page has, and with or without the dollars around a formula, so only
 * the other signs are compared.
 */
export const signsOf = (text: string) => text.replace(/[\s\u200B$]+/g, '');

interface Wanted {
  quote: string;
  prefix?: string;
  suffix?: string;
}

/**
 * Where a passage begins in a text, between `from` and `to`; -1 where it does not. Of several equal ones it is that
 * whose surroundings are most like those it had. All of these are nothing but signs.
 */
export function findQuote(
  text: string,
  { quote, prefix = '', suffix = '' }: Wanted,
  from = 0,
  to = text.length,
): number {
  if (!quote) return -1;
  let found = -1;
  let likeness = -1;
  for (let at = text.indexOf(quote, from); at >= 0 && at < to; at = text.indexOf(quote, at + 1)) {
    const end = at + quote.length;
    let before = 0;
    while (before < prefix.length && text[at - 1 - before] === prefix[prefix.length - 1 - before])
      before += 1;
    let after = 0;
    while (after < suffix.length && text[end + after] === suffix[after]) after += 1;
    if (before + after > likeness) [found, likeness] = [at, before + after];
  }
  return found;
}
