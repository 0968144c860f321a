/*
 * Serves the knowledge base routes on top of the lists in bases.ts. A person reads their own bases
 * and those given by a teacher, finds both by name, and changes only their own; published bases
 * are found by id and can be mounted in a scene. The find functions hold these access rules, so a
 * route chooses its rights by the one it calls. Status and progress are worked out on each request
 * from indexedAt, the outdated mark and the file names, and nothing runs in the background.
 */
import { z } from 'zod';

import { readBody, Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import { found, givenBases, ownBases, publicBases, type KnowledgeBase } from './bases';

/**
 * Serves both to set the end of indexing and to work out the share that is done, so the two stay
 * in step.
 */
const indexingMs = 6_000;
/** What the server does with new files, one after the other. */
const steps = ['parsing', 'embedding', 'building'];
/**
 * Lower case and without dots, as readFile compares them; the route for supported types adds the
 * dots.
 */
const fileTypes = 'pdf docx pptx xlsx epub md txt csv json html png jpg jpeg webp'.split(' ');

const newBase = z.object({
  name: z.string().trim().min(1),
  description: z.string(),
  visibility: z.enum(['public', 'private']),
});
const mountShape = z.object({
  scope_type: z.string(),
  scope_id: z.string().min(1),
  confirm: z.literal(true),
});
const searchShape = z.object({ query: z.string().trim().min(1), top_k: z.int().positive() });

/**
 * Samples may hold plain text while uploads are files; as a Blob both have a size and can be read
 * or sent.
 */
const bytesOf = ({ content }: KnowledgeBase['files'][number]) =>
  typeof content === 'string' ? new Blob([content]) : content;

/** A file whose name says "broken" can be stored, but not read. */
const isBroken = ({ files }: KnowledgeBase) => files.some(({ name }) => /broken|损坏/i.test(name));

/**
 * The order decides: an outdated base says so whatever its time, and a broken file shows as an
 * error only after indexing has ended.
 */
function statusOf(base: KnowledgeBase): string {
  if (base.isOutdated) return 'needs_reindex';
  if (base.indexedAt > Date.now()) return 'indexing';
  return isBroken(base) ? 'error' : 'ready';
}

export function addKnowledge(app: App, world: World) {
  const path = '/api/knowledge-bases';
  const mountsOf = (c: Call, id: string) =>
    world.mounts.filter((mount) => mount.user_id === c.var.person.user_id && mount.id === id);

  function findReadable(c: Call): KnowledgeBase {
    // Own bases come first, so when a given base has the same name, the name leads to the person's
    // own.
    const readable = [...ownBases(c, world), ...givenBases(c, world)];
    const base = readable.find(({ name }) => name === c.req.param('name'));
    if (!base) throw new Refusal(404, ['This knowledge base no longer exists', '该知识库已不存在']);
    return base;
  }

  function findPublic(c: Call): KnowledgeBase {
    const base = publicBases(c, world).find(({ id }) => id === c.req.param('id'));
    if (!base) throw new Refusal(404, ['This knowledge base is not public', '该知识库未公开']);
    return base;
  }

  // An unknown name gives 404 from findReadable; a base given by a teacher is found, but its owner
  // differs, so it gives 403.
  function findWritable(c: Call): KnowledgeBase {
    const base = findReadable(c);
    if (base.owner === c.var.person.user_id) return base;
    throw new Refusal(403, ['Only its owner may change this knowledge base', '只有创建者可以修改该知识库']);
  }

  const index = (base: KnowledgeBase) => void (base.indexedAt = Date.now() + indexingMs);

  function readFile(form: FormData): File {
    const file = form.get('files');
    if (!(file instanceof File)) throw new Refusal(422, ['A file is missing', '缺少文件']);
    // Takes what follows the last dot, in any case: "Notes.PDF" counts as pdf. A name without a
    // dot is compared as a whole, so "readme" is refused.
    if (!fileTypes.includes(file.name.split('.').at(-1)?.toLowerCase() ?? '')) {
      throw new Refusal(415, [
        `“${file.name}” is of a type that can’t be read`,
        `无法读取「${file.name}」的文件类型`,
      ]);
    }
    return file;
  }

  function addFile(base: KnowledgeBase, file: File) {
    // Removes a file of the same name first, so an upload under an existing name replaces it. Any
    // upload starts the indexing of the whole base again.
    base.files = base.files.filter(({ name }) => name !== file.name);
    base.files.push({ name: file.name, type: file.type, content: file });
    index(base);
  }

  // The caller says in which role the base is shown, as the same base can be own, given or public
  // depending on who asks. Only an own base is writable and goes without its creator's name. The
  // index time stays empty while indexing, when indexedAt lies in the future.
  function answerOf(base: KnowledgeBase, source: 'user' | 'teacher' | 'public') {
    const isOwn = source === 'user';
    return {
      id: base.id,
      name: base.name,
      source,
      assigned: source === 'teacher',
      read_only: !isOwn,
      is_public: base.is_public,
      metadata: { description: base.description, provenance_label: isOwn ? '' : base.creator },
      statistics: {
        raw_documents: base.files.length,
        last_indexed_at:
          base.indexedAt > Date.now()
            ? ''
            : new Date(base.indexedAt).toISOString().slice(0, 16).replace('T', ' '),
      },
      status: statusOf(base),
    };
  }

  // The set of user ids makes several mounts by one person count once.
  const marketAnswer = (base: KnowledgeBase) => ({
    id: base.id,
    name: base.name,
    description: base.description,
    creator_display_name: base.creator,
    file_count: base.files.length,
    mount_users: new Set(world.mounts.filter(({ id }) => id === base.id).map(({ user_id }) => user_id)).size,
  });

  async function passages(base: KnowledgeBase, query: string, top_k: number) {
    // Promise.all keeps the order of the files, so the cut to top_k takes matches from the
    // earliest files first.
    const texts = await Promise.all(base.files.map((file) => bytesOf(file).text()));
    return texts
      .flatMap((text) => text.split(/\n+/))
      .filter((line) => line.toLowerCase().includes(query.toLowerCase()))
      .slice(0, top_k)
      .map((content) => ({ content }));
  }

  app.get(path, (c) => {
    // Only bases that are still public are looked at, so withdrawing one takes it out of the lists
    // of those who mounted it.
    const mounted = publicBases(c, world).filter(({ id }) => mountsOf(c, id).length > 0);
    return c.json({
      knowledge_bases: [
        ...ownBases(c, world).map((base) => answerOf(base, 'user')),
        ...givenBases(c, world).map((base) => answerOf(base, 'teacher')),
        ...(c.req.query('include_public_mounted') ? mounted.map((base) => answerOf(base, 'public')) : []),
      ],
    });
  });

  app.post(path, async (c) => {
    const form = await c.req.formData();
    const { name, description, visibility } = newBase.parse(Object.fromEntries(form));
    if (ownBases(c, world).some((base) => base.name === name)) {
      throw new Refusal(409, ['You already have a knowledge base of this name', '已有同名知识库']);
    }
    // The file is checked before the base is founded, so a missing or unreadable one leaves no
    // empty base behind.
    const file = readFile(form);
    const { user_id: owner, display_name: creator } = c.var.person;
    const is_public = visibility === 'public';
    // The 0 stands only until addFile sets the real time in the next step.
    const base = found(world, { owner, creator, name, description, is_public, files: [], indexedAt: 0 });
    addFile(base, file);
    return c.json(answerOf(base, 'user'));
  });

  // This and the other fixed GET paths must stay above the one with :name, since the first
  // matching route answers.
  app.get(`${path}/supported-file-types`, (c) =>
    c.json({ extensions: fileTypes.map((extension) => `.${extension}`) }),
  );

  app.get(`${path}/rag-providers`, (c) => c.json({ providers: [{ id: 'llamaindex', name: 'Standard' }] }));

  app.post(`${path}/search-all`, async (c) => {
    const { query, top_k } = await readBody(c, searchShape);
    // Each base is searched with its own limit of top_k, and bases without a match are dropped
    // afterwards.
    const results = await Promise.all(
      [...ownBases(c, world), ...givenBases(c, world)].map(async (base) => ({
        kb_name: base.name,
        sources: await passages(base, query, top_k),
      })),
    );
    return c.json({ results: results.filter(({ sources }) => sources.length > 0) });
  });

  app.get(`${path}/market`, (c) => {
    const query = (c.req.query('q') ?? '').toLowerCase();
    // Name and description are searched as one text, in any case; without q everything matches.
    const matching = publicBases(c, world).filter(({ name, description }) =>
      `${name} ${description}`.toLowerCase().includes(query),
    );
    return c.json(matching.map(marketAnswer));
  });

  app.get(`${path}/:id/quote`, (c) => {
    const base = findPublic(c);
    const { scope_type, scope_id } = c.req.query();
    // All mounts of this person for the base; the scene in the query only decides already_mounted.
    const mounts = mountsOf(c, base.id);
    return c.json({
      ...marketAnswer(base),
      mounted_any: mounts.length > 0,
      already_mounted: mounts.some((mount) => mount.scope_type === scope_type && mount.scope_id === scope_id),
    });
  });

  app.post(`${path}/:id/mount`, async (c) => {
    // The base must be public at this moment, which is checked before the body is read.
    const { id } = findPublic(c);
    const { scope_type, scope_id } = await readBody(c, mountShape);
    world.mounts.push({ user_id: c.var.person.user_id, id, scope_type, scope_id });
    return c.json({ mounted: true });
  });

  app.get(`${path}/:name`, (c) => {
    const base = findReadable(c);
    // Readable bases are either own or given, so any other owner means a teacher.
    return c.json(answerOf(base, base.owner === c.var.person.user_id ? 'user' : 'teacher'));
  });

  app.delete(`${path}/:name`, (c) => {
    const gone = findWritable(c);
    world.knowledgeBases = world.knowledgeBases.filter((base) => base !== gone);
    return c.body(null, 204);
  });

  app.put(`${path}/:name/public`, async (c) => {
    const base = findWritable(c);
    base.is_public = (await readBody(c, z.object({ is_public: z.boolean() }))).is_public;
    return c.json({ is_public: base.is_public });
  });

  app.post(`${path}/:name/search`, async (c) => {
    const { query, top_k } = await readBody(c, searchShape);
    return c.json({ sources: await passages(findReadable(c), query, top_k) });
  });

  app.post(`${path}/:name/upload`, async (c) => {
    const base = findWritable(c);
    // Checked before the form is read. Indexing anew clears the mark, and then uploads are
    // accepted.
    if (base.isOutdated) throw new Refusal(409, ['Index it anew first', '请先重建索引']);
    addFile(base, readFile(await c.req.formData()));
    return c.json({ ok: true });
  });

  app.post(`${path}/:name/reindex`, (c) => {
    // Being able to read is enough, so a student can index a given base again. The mark has to be
    // cleared too, as statusOf looks at it before the time.
    const base = findReadable(c);
    base.isOutdated = false;
    index(base);
    return c.json({ ok: true });
  });

  app.get(`${path}/:name/progress`, (c) => {
    const base = findReadable(c);
    // After 1.5 of the 6 seconds the share is 0.25, and times three steps it rounds down to 0,
    // parsing. After 3 seconds it is 0.5, giving 1, embedding; after 4.5 it is 0.75, giving 2,
    // building.
    const share = 1 - (base.indexedAt - Date.now()) / indexingMs;
    // Leaving here at 1 or more keeps the step number below the length of the list.
    if (share >= 1) return c.json({ status: isBroken(base) ? 'error' : 'idle' });
    return c.json({ status: steps[Math.floor(share * steps.length)], progress: share });
  });

  app.get(`${path}/:name/files`, (c) =>
    c.json({
      files: findReadable(c).files.map((file) => ({
        name: file.name,
        size: bytesOf(file).size,
        mime_type: file.type,
      })),
    }),
  );

  app.get(`${path}/:name/files/:file`, (c) => {
    const file = findReadable(c).files.find(({ name }) => name === c.req.param('file'));
    if (!file) throw new Refusal(404, ['This file no longer exists', '该文件已不存在']);
    return new Response(bytesOf(file), { headers: { 'Content-Type': file.type } });
  });

  app.delete(`${path}/:name/files/:file`, (c) => {
    const base = findWritable(c);
    // As the error status comes from the file names, deleting the last broken file makes the base
    // ready without indexing again.
    base.files = base.files.filter(({ name }) => name !== c.req.param('file'));
    return c.body(null, 204);
  });
}
