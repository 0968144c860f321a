import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import {
  createDocument,
  deleteDocument,
  editText,
  getDocument,
  listDocuments,
  updateDocument,
} from './client';

const sandbox = createSandbox();
const ask = jest.fn(phoneFetch(sandbox, '13800000001'));
global.fetch = ask;

const lastBody = () => JSON.parse(String(ask.mock.lastCall?.[1]?.body)) as unknown;

test('a document is made, written and deleted, and what is not given stays as it was', async () => {
  const { id } = await createDocument({ title: 'Frogs' });
  expect(lastBody()).toEqual({ title: 'Frogs', content: '' });
  await updateDocument(id, { content: 'They jump.' });
  expect(lastBody()).toEqual({ title: null, content: 'They jump.' });
  expect((await listDocuments())[0]).toMatchObject({ id, title: 'Frogs', word_count: 10 });

  expect(await deleteDocument(id)).toBe(true);
  await expect(getDocument(id)).rejects.toMatchObject({ status: 404 });
});

test('an answer without the document is a failure, one without a list or a deletion is none', async () => {
  sandbox.fault({ path: '/api/documents*', body: {}, times: 4 });
  await expect(getDocument('1')).rejects.toThrow('no id');
  await expect(createDocument()).rejects.toThrow('no id');
  expect(await listDocuments()).toEqual([]);
  expect(await deleteDocument('1')).toBe(false);
});

test.each([
  [{ instruction: 'Make it flow' }, 'rewrite', 'It rained. We stayed. It was warm.'],
  [{ instruction: 'Shorter', action: 'shorten' as const }, 'shorten', 'It rained.\n\nIt was warm.'],
  [{ instruction: 'nothing' }, 'rewrite', ''],
])('a text is edited: %o', async (wish, action, edited) => {
  expect(await editText({ text: 'It rained. We stayed.\n\nIt was warm.', ...wish })).toBe(edited);
  expect(lastBody()).toMatchObject({ action, source: null, kb_name: null });
});
