import { firstCharacters, onOneLine } from '@/lib/text';

import { plainifyMath } from './formulas/plain';

/** An HTML tag, but not what stands between "less than" and "greater than". */
const tag =
  /<!--[^]*?-->|<\/?[a-z][\w-]*(?:\s+(?:open|checked|disabled|[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'<>]+)))*\s*\/?>/gi;
const markdownSign = /^\s*(?:#{1,6}|>|[-*+])\s+|\*\*|`+/gm;

/** How a text begins, in plain words. It may be as long as a saved chat. */
export function beginningOf(markdown: string, length: number): string {
  const words = markdown.slice(0, 4000).replace(tag, ' ').replace(markdownSign, '');
  return firstCharacters(onOneLine(plainifyMath(words)), length);
}
