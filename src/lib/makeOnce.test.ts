import { changeChapter } from '@/lib/books/changes';
import { bookApi } from '@/lib/books/client';
import { createBookOnce } from '@/lib/books/queries';
import { listSessions } from '@/lib/chat/client';
import { listDocuments } from '@/lib/co-writer/client';
import { createDocumentOnce } from '@/lib/co-writer/queries';
import { RequestError } from '@/lib/http';
import { getNotebook, listNotebooks } from '@/lib/notebook/client';
import { createNotebookOnce, saveChatOnce } from '@/lib/notebook/queries';
import { listCategories } from '@/lib/questions/client';
import { createCategoryOnce } from '@/lib/questions/queries';
import { listAnnotations, listBookmarks, listWorkspaces } from '@/lib/reading/client';
import { openCompanion } from '@/lib/reading/companion';
import { addBookmarkOnce, saveAnnotationOnce } from '@/lib/reading/queries';

import { phoneForEachTest } from '../../server/phone';
import { makeOnce } from './makeOnce';

const phone = phoneForEachTest('13800000001');

test('what was made without anybody hearing of it is found before it is made again', async () => {
  const there: string[] = [];
  const answers: (() => void)[] = [];
  const make = makeOnce(
    async (name: string) => {
      answers.shift()?.();
      there.push(name);
      if (answers.length > 0) answers.shift()?.();
      return name;
    },
    async (name) => there.find((one) => one === name),
  );
  const fail = (status: number) => () => {
    throw new RequestError('', { status });
  };
  const arrives = () => undefined;

  answers.push(arrives, fail(0));
  await expect(make('Book')).rejects.toThrow();
  expect(await make('Book')).toBe('Book');
  expect(there).toEqual(['Book']);

  // What was tried is looked for whatever else was made meanwhile, and only for the very same wish.
  answers.push(arrives, fail(0));
  await expect(make('Set')).rejects.toThrow();
  await make('Set 2');
  await make('Set');
  expect(there).toEqual(['Book', 'Set', 'Set 2']);

  // It did not arrive, and then it was refused: nothing is looked for after that.
  answers.push(fail(502));
  await expect(make('Path')).rejects.toThrow();
  answers.push(fail(409));
  await expect(make('Path')).rejects.toThrow();
  await make('Book');
  expect(there).toEqual(['Book', 'Set', 'Set 2', 'Book']);
});

const book = {
  user_intent: 'Tides',
  language: 'en',
  knowledge_bases: [],
  notebooks: [],
  question_categories: [],
  chats: [],
};
const readyBook = async () => {
  const ready = (await bookApi.list()).find(({ status }) => status === 'ready');
  return bookApi.get(ready?.id ?? '');
};
const material = async () => (await listWorkspaces())[0]?.active_material_id ?? '';
const notebook = async () => (await listNotebooks())[0]?.id ?? '';
const chat = {
  record_type: 'chat' as const,
  title: 'Tides',
  user_query: 'Why?',
  output: 'The moon.',
  metadata: {
    source: 'chat' as const,
    capability: '',
    session_id: '1',
    total_message_count: 2,
    message_count: 2,
    selected_message_indexes: [0, 1],
  },
};
const selectors = [{ type: 'TextQuoteSelector' as const, exact: 'Light', prefix: 'a', suffix: 'b' }];
const mark = { locator: 1, kind: 'highlight', color: 'yellow', quote: 'Light', selectors };

test.each<[string, () => Promise<unknown>, () => Promise<unknown[]>]>([
  ['a book', () => createBookOnce(book), bookApi.list],
  [
    'a deeper page',
    async () => {
      const { id, pages } = await readyBook();
      const known = pages.filter(({ title }) => title !== 'Tides').map((page) => page.id);
      return changeChapter(id, known[0] ?? '', { kind: 'deepDive', topic: 'Tides', known });
    },
    async () => (await readyBook()).pages,
  ],
  ['a document', () => createDocumentOnce({ title: 'Tides', content: '' }), listDocuments],
  ['a notebook', () => createNotebookOnce({ name: 'Tides' }), listNotebooks],
  [
    'a saved chat',
    async () => saveChatOnce({ notebook_ids: [await notebook()], ...chat }),
    async () => (await getNotebook(await notebook())).records,
  ],
  ['a question set', () => createCategoryOnce('Tides'), listCategories],
  [
    'a highlight',
    async () => saveAnnotationOnce({ materialId: await material(), ...mark }),
    async () => listAnnotations(await material()),
  ],
  [
    'a bookmark',
    async () => addBookmarkOnce({ materialId: await material(), locator: 1, label: 'Light' }),
    async () => listBookmarks(await material()),
  ],
  [
    'a companion',
    async () => {
      const [workspace] = await listWorkspaces();
      return openCompanion({ workspaceId: workspace?.workspace_id ?? '', title: 'Tides', materialId: '' });
    },
    () => listSessions(),
  ],
])('the answer to %s gets lost, and the second try makes no other', async (_, make, all) => {
  const before = (await all()).length;
  const answer = phone.fetch.getMockImplementation();
  let isLost = false;
  phone.fetch.mockImplementation(async (input, init) => {
    const response = await answer?.(input, init);
    const loses = !isLost && init?.body !== undefined;
    isLost ||= loses;
    if (loses || !response) throw new TypeError('Network request failed');
    return response;
  });
  await expect(make()).rejects.toThrow();
  await make();
  expect(await all()).toHaveLength(before + 1);
});
