/*
 * Runs the knowledge base client against a sandbox server that answers through `phone.fetch`,
 * together with the search, status, viewer and new-base helpers that build on it. Tests read the
 * recorded calls to see what was asked, and put faults into the sandbox or replace `phone.fetch`
 * to get odd answers, lost ones or another person's view. Calls add up within a test, so `asked()`
 * has to be read before further requests are made.
 */
import { File, Paths } from 'expo-file-system';

import { t } from '@/i18n';
import { apiUrl, setApiToken } from '@/lib/http';

import { phoneFetch, phoneForEachTest } from '../../../server/phone';
import {
  createKnowledgeBase,
  getKnowledgeBase,
  getRagProviders,
  getReindexProgress,
  listKnowledgeBases,
  listKnowledgeBaseFiles,
  listMarket,
  listPickableKbs,
  marketMergeRows,
  mountMarketKb,
  quoteMarketKb,
  searchKnowledgeBases,
  setKbPublic,
  uploadFiles,
} from './client';
import { matchingBases } from './finding';
import { createBaseMaker } from './newBase';
import { indexingText } from './status';
import { classifyFile, fetchKnowledgeFile } from './viewer';

const phone = phoneForEachTest('13800000001');

// Sends uploads through `phone.fetch` too, so that they reach the sandbox and show up in
// `asked()`. A refusal comes back as a status and does not throw.
beforeEach(() => {
  // The device posts files by itself.
  jest.spyOn(File.prototype, 'upload').mockImplementation(async function (this: File, url, options = {}) {
    const form = new FormData();
    for (const [field, value] of Object.entries(options.parameters ?? {})) form.append(field, value);
    form.append(options.fieldName ?? '', new Blob([await this.text()]), this.name);
    const answer = await phone.fetch(url, { method: 'POST', body: form });
    return { status: answer.status, body: await answer.text(), headers: {} };
  });
});
afterEach(() => jest.restoreAllMocks());

/**
 * Leaves what follows `knowledge-bases` in each address: an empty string for the collection
 * itself, where bases are listed and founded, or a path like `/Optics/upload`.
 */
const asked = () => phone.fetch.mock.calls.map(([url]) => String(url).replace(/^.*knowledge-bases/, ''));

/**
 * The text defaults to the name. Overwriting lets one test make `a.md` twice.
 */
function file(name: string, text = name) {
  const stored = new File(Paths.cache, name);
  stored.create({ overwrite: true });
  stored.write(text);
  return { uri: stored.uri, name };
}

test('a base is founded with its first file and gets the others after it', async () => {
  const files = [file('a.md', 'Light is a wave'), file('b.md'), file('c.md')];
  await createKnowledgeBase({ name: 'Optics', provider: '', visibility: 'private', files });
  expect(asked()).toEqual(['', '/Optics/upload', '/Optics/upload']);
  expect(await getKnowledgeBase('Optics')).toMatchObject({
    source: 'user',
    status: 'indexing',
    document_count: 3,
  });
  expect(await getReindexProgress('Optics')).toMatchObject({ status: 'parsing' });
  expect(await searchKnowledgeBases('wave')).toContainEqual({
    kb_name: 'Optics',
    sources: [{ content: 'Light is a wave' }],
  });

  const [stored] = await listKnowledgeBaseFiles('Optics');
  if (!stored) throw new Error('No files');
  expect(await fetchKnowledgeFile('Optics', stored)).toMatchObject({ kind: 'text', text: 'Light is a wave' });
});

test('no base is founded where one of its files is missing, or its name is taken', async () => {
  const gone = { uri: `${Paths.cache.uri}gone.md`, name: 'gone.md' };
  const base = { name: 'Optics', provider: '', visibility: 'private' } as const;
  // The second file was never written. It has to be noticed before the first is sent, or a base
  // with only a part of its files would be left.
  await expect(createKnowledgeBase({ ...base, files: [file('a.md'), gone] })).rejects.toThrow('gone.md');
  expect(asked()).toEqual([]);

  await createKnowledgeBase({ ...base, files: [file('a.md')] });
  // The founding request is refused, so `b.md` must not follow: it would land in the base that
  // exists already. `asked()` then shows two foundings and no upload.
  const again = createKnowledgeBase({ ...base, files: [file('a.md'), file('b.md')] });
  await expect(again).rejects.toMatchObject({ status: 409 });
  expect(asked()).toEqual(['', '']);
  await uploadFiles('Optics', [file('b.md')]);
  expect(await getKnowledgeBase('Optics')).toMatchObject({ document_count: 2 });
  expect(await getKnowledgeBase('Optik')).toBeNull();
});

test('a new base gets the files that are still missing with the next try', async () => {
  const maker = createBaseMaker();
  const base = { name: 'Optics', visibility: 'private' } as const;
  const accepted = jest.fn();
  const send = (...names: string[]) =>
    maker.send({ ...base, files: names.map((name) => file(name)) }, { onAccepted: accepted });

  // `a.md` founds the base, `b.exe` is refused and `c.md` is not reached. The same maker then adds
  // `c.md` to the base it has founded, where a second founding would meet a taken name.
  await expect(send('a.md', 'b.exe', 'c.md')).rejects.toMatchObject({ status: 415 });
  expect(accepted).toHaveBeenCalledTimes(1);
  await send('c.md');
  expect((await listKnowledgeBaseFiles('Optics')).map(({ name }) => name)).toEqual(['a.md', 'c.md']);

  // Another form can't put its files there by mistake.
  const other = createBaseMaker();
  await expect(other.send({ ...base, files: [file('d.md')] }, {})).rejects.toThrow('taken');
  expect(await getKnowledgeBase('Optics')).toMatchObject({ document_count: 2 });
});

test('a new base is known to exist where only the answer got lost', async () => {
  const answer = phoneFetch(phone.sandbox, '13800000001');
  let isCut = true;
  phone.fetch.mockImplementation(async (url, init) => {
    // The sandbox does the work before the answer is thrown away, so the base exists although the
    // app sees a failure. Only the first POST is cut; reads pass.
    const response = await answer(url, init);
    if (init?.method !== 'POST' || !isCut) return response;
    isCut = false;
    throw new Error('Connection reset');
  });
  const maker = createBaseMaker();
  const base = { name: 'Optics', visibility: 'private', files: [file('a.md'), file('b.md')] } as const;
  await expect(maker.send({ ...base, files: [...base.files] }, {})).rejects.toMatchObject({ status: 0 });
  await maker.send({ ...base, files: [...base.files] }, {});
  expect(await getKnowledgeBase('Optics')).toMatchObject({ document_count: 2 });
});

test('a public base is used in one scene after another, and then listed once as mounted', async () => {
  const [base] = await listMarket('  ');
  if (!base) throw new Error('An empty market');
  // A query of blanks is trimmed away, so no `q` is sent.
  expect(asked()).toEqual(['/market']);
  expect((await listPickableKbs()).find(({ ref }) => ref === base.id)).toMatchObject({ mounted: false });

  await mountMarketKb(base.id, 'session', 's1');
  // `already_mounted` speaks of the scene that is asked about, `mounted_any` of all scenes: after
  // the mount in `s1`, `s2` has only the second.
  expect(await quoteMarketKb(base.id, 'session', 's1')).toMatchObject({ already_mounted: true });
  expect(await quoteMarketKb(base.id, 'session', 's2')).toMatchObject({
    already_mounted: false,
    mounted_any: true,
  });
  // The base now comes from both lists under the same `ref`. The person's own list is merged
  // first, so its mounted row wins.
  const rows = (await listPickableKbs()).filter(({ ref }) => ref === base.id);
  expect(rows).toMatchObject([{ name: base.name, isPublic: true, mounted: true }]);

  // A market that fails counts as empty, and the mounted base still comes from the person's own
  // list.
  phone.sandbox.fault({ path: '/api/knowledge-bases/market', status: 500 });
  expect(await listPickableKbs()).toContainEqual(rows[0]);
});

test('a published base stands in the market of others', async () => {
  const [own] = await listKnowledgeBases();
  expect(await setKbPublic(own?.name ?? '', true)).toBe(true);
  // From here on another person asks the same sandbox.
  phone.fetch.mockImplementation(phoneFetch(phone.sandbox, '13800000002'));
  expect((await listMarket()).map(({ name }) => name)).toContain(own?.name);
});

test('what the server sends in other forms is read all the same', async () => {
  const answers = [
    [{ name: 'A', statistics: { document_count: 7 } }],
    { knowledge_bases: [{ name: 'A', file_count: '7' }] },
    { knowledge_bases: [{ name: 'A', statistics: { raw_documents: 7, files: 9 } }] },
    {},
  ];
  // One answer for each of the four calls below. The first three must all give 7: a bare array, a
  // count written as text, and `raw_documents`, which goes before `files` with its 9. The last has
  // no list and reads as empty.
  for (const body of answers) phone.sandbox.fault({ path: '/api/knowledge-bases', body, times: 1 });
  for (let form = 0; form < 3; form += 1) {
    expect(await listKnowledgeBases()).toMatchObject([{ ref: 'A', document_count: 7 }]);
  }
  expect(await listKnowledgeBases()).toEqual([]);

  const description = 'Knowledge base: Optics';
  phone.sandbox.fault({ path: '/api/knowledge-bases/market', body: [{ id: 1, description }], times: 1 });
  expect(await listMarket()).toMatchObject([{ id: '1', description: '' }]);

  const path = '/api/knowledge-bases/rag-providers';
  // Providers may come as plain ids or as records with an `id`, even mixed in one list.
  phone.sandbox.fault({ path, body: ['plain', { id: 'named' }], times: 1 });
  expect(await getRagProviders()).toEqual(['plain', 'named']);
  phone.sandbox.fault({ path, status: 500 });
  expect(await getRagProviders()).toEqual([]);
});

test('own and public bases share one space of keys', () => {
  const own = [
    { ref: 'Optics', id: '6', name: 'Optics', description: '', source: 'user' },
    { ref: '7', id: '7', name: 'Words', description: '', source: 'public' },
  ];
  // Market base 6 is left out because an own base has both its id and its name. Base 7 has its key
  // already, as a mounted one, so only 8 is added.
  const rows = marketMergeRows(own, [
    { id: '6', name: 'Optics', description: '' },
    { id: '7', name: 'Words', description: '' },
    { id: '8', name: 'Verbs', description: '' },
  ]);
  expect(rows.map(({ ref, mounted }) => [ref, mounted])).toEqual([
    ['Optics', false],
    ['7', true],
    ['8', false],
  ]);
});

test('bases are found by what is said of them and by what their files say', async () => {
  const bases = await listKnowledgeBases();
  const found = (query: string, hits = ['']) =>
    matchingBases(
      bases,
      query,
      hits.map((kb_name) => ({ kb_name, sources: [] })),
    ).map(({ name }) => name);
  // Case and outer blanks don't matter.
  expect(found(' TERM 1 ')).toEqual(['Maths notes, term 1']);
  expect(found('周老师')).toEqual(['八年级三班物理资料']);
  // Only the server's hit in the files brings this base up, matched by `kb_name`.
  expect(found('wind', ['Geography, last year'])).toEqual(['Geography, last year']);
  expect(found(' ')).toHaveLength(bases.length);
});

// The share is rounded, so 0.456 gives 46%. A status without words of its own is shown as it
// stands, and a completed one says nothing, whatever its share.
test.each([
  ['embedding', 0.456, 'Vectorizing (46%)'],
  ['failed', undefined, 'Error'],
  ['resting', 0, 'resting (0%)'],
  ['completed', 1, ''],
])('what the server does while it is "%s" (%s) is said as "%s"', (status, share, text) => {
  expect(indexingText(t, status, share)).toBe(text);
});

// An image type outweighs the extension `.txt`, while `.pdf` outweighs a type that says nothing.
// `text/plain` alone doesn't make `README` a text, but `env` is one by its name. The size matters
// too: 9e6 bytes are too long to show as text.
test.each([
  ['SCAN.PNG', undefined, 'image'],
  ['notes.txt', 'image/webp', 'image'],
  ['book.pdf', 'application/octet-stream', 'pdf'],
  ['book', 'application/x-pdf', 'pdf'],
  ['env', undefined, 'text'],
  ['README', 'text/plain', 'binary'],
  ['log.txt', undefined, 'long', 9e6],
])('%s of type %s is shown as %s', (name, type, kind, size = 10) => {
  expect(classifyFile(name, type, size)).toBe(kind);
});

test('a file elsewhere is read without the session', async () => {
  // With a token set, the test can tell that neither it nor cookies go along to another host.
  await setApiToken('secret');
  phone.fetch.mockImplementation(async () => new Response('hello'));
  const elsewhere = { name: 'a.txt', size: 5, mime_type: '', url: 'https://files.example.com/a.txt' };
  const view = await fetchKnowledgeFile('Optics', elsewhere);
  expect(view).toMatchObject({ text: 'hello', url: elsewhere.url });
  expect(phone.fetch.mock.lastCall?.[1]).toMatchObject({ credentials: 'omit' });
  expect(new Headers(phone.fetch.mock.lastCall?.[1]?.headers).has('Authorization')).toBe(false);
});

test('a picture that is named by its path comes from the server, with the session', async () => {
  await setApiToken('secret');
  const picture = { name: 'a.png', size: 5, mime_type: '', url: '/uploads/a.png' };
  const { url } = await fetchKnowledgeFile('Optics', picture);
  // A path is completed to the server's address, and the token goes into the query.
  expect(url).toBe(`${apiUrl('/uploads/a.png')}?token=secret`);
});
