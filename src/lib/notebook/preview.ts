import { beginningOf } from '@/lib/markup';
import { onOneLine } from '@/lib/text';

import type { NotebookRecord } from './client';

/** What a record is about, on a line or two: its summary, else how it begins. */
export function previewOf({ summary, output }: Pick<NotebookRecord, 'summary' | 'output'>): string {
  return onOneLine(summary) || beginningOf(output, 120);
}
