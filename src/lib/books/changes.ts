import { bookApi } from './client';

/** What can be done to a chapter. */
export type ChapterChange =
  | { kind: 'compile' }
  | { kind: 'regenerate' | 'delete'; blockId: string }
  | { kind: 'move'; blockId: string; to: number }
  | { kind: 'insert'; type: string; position: number }
  | { kind: 'deepDive'; topic: string };

export function changeChapter(book_id: string, page_id: string, change: ChapterChange): Promise<void> {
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
      return bookApi.deepDive(book_id, page_id, change.topic);
  }
}
