import { list, record, requestJson, text } from '@/lib/http';

export interface Book {
  id: string;
  title: string;
}

export const bookApi = {
  async list(): Promise<Book[]> {
    return list(await requestJson('/api/books'), 'books').map(toBook);
  },
};

function toBook(value: unknown): Book {
  const book = record(value);
  const id = text(book.id);
  return { id, title: text(book.title, id) };
}
