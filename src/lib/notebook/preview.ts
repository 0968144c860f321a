import { plainifyMath } from '@/lib/markup';
import { firstCharacters } from '@/lib/text';

import type { NotebookRecord } from './client';

/** An HTML tag, but not what stands between "less than" and "greater than". */
const tag =
  /<!--[^]*?-->|<\/?[a-z][\w-]*(?:\s+(?:open|checked|disabled|[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'<>]+)))*\s*\/?>/gi;
const markdownSign = /^\s*(?:#{1,6}|>|[-*+])\s+|\*\*|`+/gm;

/** What a record is about, on a line or two: its summary, else how it begins. */
export function previewOf({ summary, output }: Pick<NotebookRecord, 'summary' | 'output'>): string {
  if (summary) return summary;
  // A saved chat may be long, and only its beginning shows.
  const words = output.slice(0, 4000).replace(tag, ' ').replace(markdownSign, '');
  return firstCharacters(plainifyMath(words).replace(/\s+/g, ' ').trim(), 120);
}
