import { makeOnce } from '@/lib/makeOnce';

import { bookApi } from './client';

/** What can be done to a chapter. */
export type ChapterChange =
  | { kind: 'compile' }
  | { kind: 'regenerate' | 'delete'; blockId: string }
  | { kind: 'move'; blockId: string; to: number }
  | { kind: 'insert'; type: string; position: number }
  | NewPage;

interface NewPage {
  kind: 'deepDive';
  topic: string;
  /** The pages that there were before, as far as they are known. */
  known?: string[];
}

const deepDiveOnce = makeOnce(
  ({ book_id, page_id, topic }: NewPage & { book_id: string; page_id: string }) =>
    bookApi.deepDive(book_id, page_id, topic),
  async ({ book_id, known }) =>
    known && (await bookApi.get(book_id)).pages.find(({ id }) => !known.includes(id)),
);

export function changeChapter(book_id: string, page_id: string, change: ChapterChange): Promise<unknown> {
  switch (change.kind) {
    case 'compile':
      return bookApi.compilePage(book_id, page_id, true);
    case 'regenerate':
      return bookApi.regenerateBlock(book_id, page_id, change.blockId);
    case 'delete':
      return bookApi.deleteBlock(book_id, page_id, change.blockId);
    case 'move':
      return bookApi.moveBlock(book_id, page_id, change.blockId, change.to);
    case 'insert': {
      const { type: block_type, position } = change;
      return bookApi.insertBlock({ book_id, page_id, block_type, position });
    }
    case 'deepDive':
      return deepDiveOnce({ book_id, page_id, ...change });
  }
}
