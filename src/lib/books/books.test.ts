import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { bookApi } from './client';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000001');

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  sandbox.clearFaults();
});

const wish = { language: 'en', knowledge_bases: [], notebooks: [], question_categories: [], chats: [] };

async function statusAfter(id: string, ms: number) {
  await jest.advanceTimersByTimeAsync(ms);
  return bookApi.getSpineStatus(id);
}

test('a book goes from the wish to its last page, with a failure and a stop on the way', async () => {
  const { id, proposal } = await bookApi.create({ ...wish, user_intent: 'Rainbows that fail and stop' });
  await bookApi.confirmProposal(id, proposal && { ...proposal, title: 'Rainbows', estimated_chapters: '7x' });
  expect(await statusAfter(id, 0)).toBe('proposal');
  expect(await statusAfter(id, 2000)).toBe('spine_generating');
  expect(await statusAfter(id, 3000)).toBe('error');
  await bookApi.confirmProposal(id, (await bookApi.get(id)).proposal);
  expect(await statusAfter(id, 5500)).toBe('spine_ready');

  const spine = await bookApi.getSpine(id);
  expect(spine?.chapters[1]?.learning_objectives).toHaveLength(2);
  const chapters = spine?.chapters.slice(1) ?? [];
  await bookApi.confirmSpine(id, { ...spine, chapters });
  await jest.advanceTimersByTimeAsync(4000);
  expect((await bookApi.list())[0]).toMatchObject({
    id,
    title: 'Rainbows',
    status: 'compiling',
    page_count: 4,
    generation: { interrupted: true, can_resume: true },
  });
  await bookApi.resume(id);
  expect(await statusAfter(id, 3500)).toBe('compiled');
  expect(await statusAfter(id, 3000)).toBe('ready');

  const { pages } = await bookApi.get(id);
  for (const page of pages) await bookApi.markVisited(id, page.id);
  expect(await bookApi.get(id)).toMatchObject({
    status: 'completed',
    proposal: { estimated_chapters: 7 },
    spine: { chapters: chapters.map(({ title }, order) => ({ title, order })) },
    progress: { current_page_id: pages[3]?.id },
  });
  await bookApi.delete(id);
  await expect(bookApi.get(id)).rejects.toMatchObject({ status: 404 });
});

test('blocks are added, moved, written anew and deleted', async () => {
  jest.useRealTimers();
  const book_id = 'book-1';
  const page_id = (await bookApi.get(book_id)).pages[1]?.id ?? '';
  const blocks = async () => (await bookApi.getPage(book_id, page_id)).blocks;
  const [first, second, ...rest] = await blocks();
  await bookApi.moveBlock(book_id, page_id, first?.id ?? '', 1);
  await bookApi.deleteBlock(book_id, page_id, second?.id ?? '');
  await bookApi.insertBlock({ book_id, page_id, block_type: 'quiz', position: 0 });
  await bookApi.regenerateBlock(book_id, page_id, first?.id ?? '');
  const [added, ...others] = await blocks();
  expect(added).toMatchObject({ type: 'quiz', status: 'ready' });
  expect(others).toEqual([first, ...rest]);

  expect((await bookApi.health(book_id)).kb_drift.stale_page_ids).toEqual([page_id]);
  await bookApi.compilePage(book_id, page_id, true);
  expect((await bookApi.health(book_id)).kb_drift.stale_page_ids).toEqual([]);
  await bookApi.refreshFingerprints(book_id);
  expect((await bookApi.health(book_id)).kb_drift.has_drift).toBe(false);
  await bookApi.deepDive(book_id, page_id, 'Eclipses');
  expect((await bookApi.get(book_id)).pages[2]).toMatchObject({ title: 'Eclipses' });
});

test('an answer that says less than it should is read with care, or is a failure', async () => {
  const answer = (body: unknown) => sandbox.fault({ path: '/api/books/*', body, status: 200, times: 1 });
  answer({
    book: { id: 'x', status: 'READY', pages: [{ id: 'old' }], progress: { current_page_id: 'old' } },
  });
  expect(await bookApi.get('x')).toMatchObject({
    status: 'ready',
    pages: [],
    progress: { current_page_id: '' },
  });
  answer({ id: 'x', pages: [{ id: 'own' }] });
  expect(await bookApi.get('x')).toMatchObject({ status: 'draft', pages: [{ id: 'own' }] });
  answer({ spine: null });
  expect(await bookApi.getSpine('x')).toBeNull();

  for (const [body, ask] of [
    [{ detail: 'x' }, () => bookApi.get('x')],
    [{ page: null }, () => bookApi.getPage('x', 'y')],
    [{ detail: 'x' }, () => bookApi.getPage('x', 'y')],
    [{ deleted: null, ok: false }, () => bookApi.delete('x')],
  ] as const) {
    answer(body);
    await expect(ask()).rejects.toThrow();
  }
  answer('');
  await expect(bookApi.delete('x')).resolves.toBeUndefined();
});
