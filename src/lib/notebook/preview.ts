import { plainifyMath } from '@/lib/markup';
import { firstCharacters } from '@/lib/text';

import type { NotebookRecord } from './client';

/** An HTML tag, but not what stands between "less than" and "greater than". */
const tag =
  /<!--[^]*?-->|<\/?[a-z][\w-]*(?:\s+(?:open|checked|disabled|[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'<>]+)))*\s*\/?>/gi;
const markdownSign = /^\s*(?:#{1,6}|>|[-*+])\s+|\*\*|`+/gm;
const onOneLine = (words: string) => words.replace(/\s+/g, ' ').trim();

/** What a record is about, on a line or two: its summary, else how it begins. */
export function previewOf({ summary, output }: Pick<NotebookRecord, 'summary' | 'output'>): string {
  return onOneLine(summary) || beginningOf(output, 120);
}

/** How a text begins, in plain words. It may be as long as a saved chat. */
export function beginningOf(markdown: string, length: number): string {
  const words = markdown.slice(0, 4000).replace(tag, ' ').replace(markdownSign, '');
  return firstCharacters(onOneLine(plainifyMath(words)), length);
}
