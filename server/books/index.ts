import { z } from 'zod';

import { beginsWithNothing } from '../people';
import { inLanguage, readBody, Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import { bookBlock } from './blocks';
import { healthy, newBook, sampleBooks } from './samples';
import {
  emptyPages,
  now,
  pause,
  say,
  writeOutline,
  writePage,
  writePages,
  type Book,
  type Page,
} from './writing';

const wish = z.looseObject({
  user_intent: z.string().trim().min(1),
  language: z.enum(['en', 'zh']).optional(),
});
const ofBook = z.object({ book_id: z.string() });
const ofPage = ofBook.extend({ page_id: z.string() });
const ofBlock = ofPage.extend({ block_id: z.string() });
const confirmed = ofBook.extend({ proposal: z.looseObject({ title: z.string() }).nullable() });
const chapter = z.looseObject({
  id: z.string(),
  title: z.string(),
  summary: z.string(),
  content_type: z.string(),
  learning_objectives: z.array(z.string()),
  order: z.int(),
});
const outlined = ofBook.extend({
  auto_compile: z.boolean(),
  spine: z.looseObject({ chapters: z.array(chapter) }).optional(),
});

const inserted = ofPage.extend({
  block_type: z.string(),
  position: z.int().min(0),
  compile_now: z.boolean(),
});
const moved = ofBlock.extend({ new_position: z.int().min(0) });
const deeper = ofBook.extend({ parent_page_id: z.string(), topic: z.string().trim().min(1) });

const tooLate = () =>
  new Refusal(409, ['The book has moved on. Load it again.', '书籍状态已变化，请重新加载。']);
const notYours = () => new Refusal(403, ['Only your teacher can change this book', '只有老师可以修改这本书']);
const gone = () => new Refusal(404, ['This book no longer exists', '该书籍已不存在']);

export function ownBooks(c: Call, world: World): Book[] {
  const { user_id } = c.var.person;
  const own =
    world.books.get(user_id) ?? (beginsWithNothing(user_id) ? [] : sampleBooks(inLanguage(c, ['en', 'zh'])));
  world.books.set(user_id, own);
  return own;
}

export function addBooks(app: App, world: World) {
  const booksOf = (c: Call) => ownBooks(c, world);
  const lent = new Map<string, Book>();
  let lastId = 0;

  function find(c: Call, id: string | undefined): Book {
    const found = booksOf(c).find((book) => book.id === id);
    if (!found) throw givenBook(c, id) ? notYours() : gone();
    return found;
  }

  /** A book that a teacher lets the person read. */
  function givenBook(c: Call, id: string | undefined) {
    const given = world.school.assignments.find(
      ({ kind, resource_ref, student_user_id, revoked }) =>
        kind === 'book' && resource_ref === id && student_user_id === c.var.person.user_id && !revoked,
    );
    return given && world.books.get(given.teacher)?.find((book) => book.id === id);
  }

  /** Opens a book to read. In one from a teacher, people keep a place of their own. */
  function open(c: Call, id: string | undefined): Book {
    const { user_id } = c.var.person;
    const isOwn = booksOf(c).some((book) => book.id === id);
    const book = isOwn ? undefined : givenBook(c, id);
    if (!book) return find(c, id);
    const key = `${user_id}/${book.id}`;
    const { progress } = lent.get(key) ?? newBook(book.id, book.title, book.language);
    const copy = { ...book, progress };
    lent.set(key, copy);
    return copy;
  }

  function findPage(c: Call, { book_id, page_id }: z.infer<typeof ofPage>, findBook = find) {
    const book = findBook(c, book_id);
    const page = book.pages.find(({ id }) => id === page_id);
    if (!page) throw new Refusal(404, ['This chapter no longer exists', '该章节已不存在']);
    return { book, page };
  }

  function findBlock(c: Call, body: z.infer<typeof ofBlock>) {
    const { book, page } = findPage(c, body);
    const index = page.blocks.findIndex(({ id }) => id === body.block_id);
    const block = page.blocks[index];
    if (!block) throw new Refusal(404, ['This block no longer exists', '该内容块已不存在']);
    return { book, page, block, index };
  }

  const touch = (book: Book, page: Page) => (book.updated_at = page.updated_at = now());

  app.get('/api/books', (c) => c.json({ books: booksOf(c).map(listed) }));

  /** A wish with "invalid" in it gets no plan. */
  app.post('/api/books', async (c) => {
    const { user_intent, language } = await readBody(c, wish);
    if (/invalid|无效/i.test(user_intent)) {
      throw new Refusal(502, ['book_ideation_failed: no valid plan', 'book_ideation_failed: no valid plan']);
    }
    const id = `book-${c.var.person.user_id}-${(lastId += 1)}`;
    const book = newBook(id, user_intent, language ?? inLanguage(c, ['en', 'zh']));
    booksOf(c).unshift(book);
    return c.json({ book: listed(book), proposal: book.proposal, status: book.status });
  });

  app.post('/api/books/confirm-proposal', async (c) => {
    const { book_id, proposal } = await readBody(c, confirmed);
    const book = find(c, book_id);
    if (!['draft', 'error'].includes(book.status)) throw tooLate();
    Object.assign(book, { proposal: proposal ?? book.proposal, title: proposal?.title ?? book.title });
    void writeOutline(book);
    return c.json({ ok: true });
  });

  app.post('/api/books/confirm-spine', async (c) => {
    const { book_id, spine, auto_compile } = await readBody(c, outlined);
    const book = find(c, book_id);
    if (book.status !== 'spine_ready') throw tooLate();
    if (spine) book.spine = spine;
    book.pages = emptyPages(book);
    if (auto_compile) void writePages(book);
    return c.json({ ok: true });
  });

  app.post('/api/books/resume', async (c) => {
    const book = find(c, (await readBody(c, ofBook)).book_id);
    if (!book.generation.can_resume) throw tooLate();
    void writePages(book);
    return c.json({ ok: true });
  });

  app.post('/api/books/compile-page', async (c) => {
    const { book, page } = findPage(c, await readBody(c, ofPage));
    await writePage(book, page, 1000);
    const { kb_drift } = book.health;
    kb_drift.stale_page_ids = kb_drift.stale_page_ids.filter((id) => id !== page.id);
    book.updated_at = now();
    return c.json({ page });
  });

  app.post('/api/books/regenerate-block', async (c) => {
    const { book, page, block } = findBlock(c, await readBody(c, ofBlock));
    await pause(600);
    const { payload } = bookBlock(block.id, block.type, page.title, (pair) => say(book, pair));
    Object.assign(block, { payload, status: 'ready', error: undefined });
    touch(book, page);
    return c.json({ block });
  });

  app.post('/api/books/insert-block', async (c) => {
    const body = await readBody(c, inserted);
    const { book, page } = findPage(c, body);
    await pause(600);
    const id = `${page.id}-b${now()}`;
    const block = bookBlock(id, body.block_type, page.title, (pair) => say(book, pair));
    if (!body.compile_now) Object.assign(block, { status: 'pending', payload: {} });
    page.blocks.splice(body.position, 0, block);
    touch(book, page);
    return c.json({ block });
  });

  app.post('/api/books/delete-block', async (c) => {
    const { book, page, index } = findBlock(c, await readBody(c, ofBlock));
    page.blocks.splice(index, 1);
    touch(book, page);
    return c.json({ deleted: true });
  });

  app.post('/api/books/move-block', async (c) => {
    const body = await readBody(c, moved);
    const { book, page, block, index } = findBlock(c, body);
    page.blocks.splice(index, 1);
    page.blocks.splice(body.new_position, 0, block);
    touch(book, page);
    return c.json({ ok: true });
  });

  /** The new page follows the one that it goes deeper into. */
  app.post('/api/books/deep-dive', async (c) => {
    const { book_id, parent_page_id, topic } = await readBody(c, deeper);
    const { book, page: parent } = findPage(c, { book_id, page_id: parent_page_id });
    const page = { id: `${book.id}-d${now()}`, title: topic, status: 'draft', blocks: [], updated_at: now() };
    book.pages.splice(book.pages.indexOf(parent) + 1, 0, page);
    void writePage(book, page, 3000);
    return c.json({ page });
  });

  app.post('/api/books/progress/visit', async (c) => {
    const { book, page } = findPage(c, await readBody(c, ofPage), open);
    const visited = new Set([...book.progress.visited_page_ids, page.id]);
    book.progress = { current_page_id: page.id, visited_page_ids: [...visited] };
    if (book.status === 'ready' && visited.size === book.pages.length) book.status = 'completed';
    return c.json({ progress: book.progress });
  });

  app.get('/api/books/:id', (c) => {
    const book = open(c, c.req.param('id'));
    const { spine, pages, progress } = book;
    return c.json({ book: { ...listed(book), proposal: book.proposal }, spine, pages, progress });
  });

  app.delete('/api/books/:id', (c) => {
    const own = booksOf(c);
    own.splice(own.indexOf(find(c, c.req.param('id'))), 1);
    return c.json({ deleted: true });
  });

  app.get('/api/books/:id/spine', (c) => {
    const { status, spine } = open(c, c.req.param('id'));
    return c.json({ status, spine });
  });

  app.get('/api/books/:id/pages/:page', (c) => {
    const { page } = findPage(c, { book_id: c.req.param('id'), page_id: c.req.param('page') }, open);
    return c.json({ page });
  });

  app.get('/api/books/:id/health', (c) => c.json(open(c, c.req.param('id')).health));

  app.post('/api/books/:id/refresh-fingerprints', (c) => {
    const book = find(c, c.req.param('id'));
    book.health = healthy();
    return c.json({ ok: true });
  });
}

/** A book as lists show it, without its texts. */
const listed = ({ spine, pages, proposal, progress, health, ...book }: Book) => ({
  ...book,
  page_count: pages.length,
  chapter_count: spine?.chapters.length,
  reading: {
    visited_pages: progress.visited_page_ids.length,
    total_pages: pages.length,
    current_page_id: progress.current_page_id,
  },
});
