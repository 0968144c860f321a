import { list, record, text } from '@/lib/http';

import { toChapter, type SpineChapter } from './client';

/** What someone has made of a book's outline before its chapters are written. */
export interface OutlineEdit {
  chapters: SpineChapter[];
  /** The words of the outline that they changed. It says nothing about another one. */
  from: string;
}

export function readOutlineEdit(kept: unknown): OutlineEdit {
  const { chapters, from } = record(kept);
  return { chapters: list(chapters).map(toChapter), from: text(from) };
}

/** Tells one outline from another. */
export const wordsOf = (chapters: readonly SpineChapter[]) =>
  JSON.stringify(chapters.map(({ id, title, summary }) => [id, title, summary]));
