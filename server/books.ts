import { z } from 'zod';

import { inLanguage, readBody, Refusal, type App, type Call } from './requests';

interface Book {
  id: string;
  title: string;
  status: string;
  proposal: object | null;
}

const titles = [
  ['Light and shadow', '光与影'],
  ['A first look at probability', '概率初探'],
] as const;

const wish = z.looseObject({ user_intent: z.string().trim().min(1) });
const confirmed = z.object({
  book_id: z.string(),
  proposal: z.looseObject({ title: z.string() }).nullable(),
});

export function addBooks(app: App) {
  const books = new Map<number, Book[]>();

  function booksOf(c: Call): Book[] {
    const { user_id } = c.var.person;
    const own = books.get(user_id) ?? sampleBooks(c);
    books.set(user_id, own);
    return own;
  }

  function find(c: Call, id: string | undefined): Book {
    const found = booksOf(c).find((book) => book.id === id);
    if (!found) throw new Refusal(404, ['This book no longer exists', '该书籍已不存在']);
    return found;
  }

  app.get('/api/books', (c) => c.json({ books: booksOf(c) }));

  app.post('/api/books', async (c) => {
    const { user_intent } = await readBody(c, wish);
    const proposal = {
      title: user_intent.slice(0, 40),
      description: inLanguage(c, ['From the basics to first problems', '从基础到第一批练习']),
      target_level: 'introductory',
      estimated_chapters: 6,
      scope: inLanguage(c, ['What you need for school', '学校所需的内容']),
      rationale: inLanguage(c, ['Each chapter builds on the one before.', '每一章都以前一章为基础。']),
    };
    const book = { id: `book-${booksOf(c).length + 1}`, title: proposal.title, status: 'draft', proposal };
    booksOf(c).push(book);
    return c.json({ book, proposal, status: book.status });
  });

  app.post('/api/books/confirm-proposal', async (c) => {
    const { book_id, proposal } = await readBody(c, confirmed);
    const book = find(c, book_id);
    Object.assign(book, { status: 'proposal', proposal, title: proposal?.title ?? book.title });
    return c.json({ ok: true });
  });

  /** The outline begins when it is first asked for. */
  app.get('/api/books/:id/spine', (c) => {
    const book = find(c, c.req.param('id'));
    const { status } = book;
    if (status === 'proposal') book.status = 'spine_generating';
    return c.json({ status, spine: null });
  });
}

const sampleBooks = (c: Call): Book[] =>
  titles.map((title, index) => ({
    id: `book-${index + 1}`,
    title: inLanguage(c, title),
    status: 'ready',
    proposal: null,
  }));
