/*
 * Keeps knowledge bases, their files and their mounts in the shared world and serves the routes
 * over them. Every lookup goes through allBases, which adds the samples first, and then narrows
 * the list to a person's own bases or to the market. Own bases are found by name and public ones
 * by id; changes to a base's files or visibility also pass findWritable. Indexing is only a time:
 * a base counts as indexing until indexedAt has passed, with no work behind it.
 */
import { z } from 'zod';

import { sampleKnowledgeBases, samplePublicBases } from './knowledgeSamples';
import type { Person } from './people';
import { inLanguage, readBody, Refusal, type App, type Call } from './requests';
import type { World } from './world';

export interface KnowledgeBase {
  /** By this everyone names a public one; its owner goes by the name. */
  id: string;
  /** The person it belongs to. */
  owner: number;
  creator: string;
  source: 'user' | 'teacher';
  name: string;
  description: string;
  is_public: boolean;
  files: StoredFile[];
  /** When its index is done, in milliseconds. */
  indexedAt: number;
}

interface StoredFile {
  name: string;
  type: string;
  content: string | Blob;
}

/** A public knowledge base at work in one scene of one person. */
export interface Mount {
  user_id: number;
  id: string;
  scope_type: string;
  scope_id: string;
}

/**
 * Added to the current time when indexing starts, and the whole that progress is measured against,
 * so both must use the same value.
 */
const indexingMs = 6_000;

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
 * Gives stored text and uploaded files one form, so size, reading and download need not tell them
 * apart.
 */
const bytesOf = ({ content }: StoredFile) => (typeof content === 'string' ? new Blob([content]) : content);

export function addKnowledge(app: App, world: World) {
  const path = '/api/knowledge-bases';
  // Remembers persons by object identity, so someone who deletes their samples doesn't get them
  // again while the same person object is in use.
  const welcomed = new Set<Person>();
  let lastId = 0;

  // Numbers only go up, so the id of a deleted base is not given out again and old mounts can't
  // point to a new base.
  function found(base: Omit<KnowledgeBase, 'id'>): KnowledgeBase {
    const added = { ...base, id: `kb-${(lastId += 1)}` };
    world.knowledgeBases.push(added);
    return added;
  }

  /** Everyone finds some bases of their own at first, and the market is never empty. */
  function allBases(c: Call): KnowledgeBase[] {
    const { person } = c.var;
    const say = (pair: readonly [string, string]) => inLanguage(c, pair);
    // Depends on the whole list being empty, so it has to come before the person's own samples are
    // added.
    if (world.knowledgeBases.length === 0) samplePublicBases(say).forEach(found);
    if (!welcomed.has(person)) {
      welcomed.add(person);
      sampleKnowledgeBases(say).forEach((base) => found({ ...base, owner: person.user_id }));
    }
    return world.knowledgeBases;
  }

  const ownBases = (c: Call) => allBases(c).filter(({ owner }) => owner === c.var.person.user_id);
  // Leaves out the person's own bases, even published ones. findPublic searches this list, so
  // nobody can quote or mount their own base.
  const market = (c: Call) =>
    allBases(c).filter(({ is_public, owner }) => is_public && owner !== c.var.person.user_id);
  const mountsOf = (c: Call, id: string) =>
    world.mounts.filter((mount) => mount.user_id === c.var.person.user_id && mount.id === id);

  function findOwn(c: Call): KnowledgeBase {
    const base = ownBases(c).find(({ name }) => name === c.req.param('name'));
    if (!base) throw new Refusal(404, ['This knowledge base no longer exists', '该知识库已不存在']);
    return base;
  }

  function findPublic(c: Call): KnowledgeBase {
    const base = market(c).find(({ id }) => id === c.req.param('id'));
    if (!base) throw new Refusal(404, ['This knowledge base is not public', '该知识库未公开']);
    return base;
  }

  // A base that is not the person's gives 404 from findOwn; one that came from a teacher is found
  // but gives 403.
  function findWritable(c: Call): KnowledgeBase {
    const base = findOwn(c);
    if (base.source === 'teacher') {
      throw new Refusal(403, ['Only its owner may change this knowledge base', '只有创建者可以修改该知识库']);
    }
    return base;
  }

  async function addFile(base: KnowledgeBase, file: unknown) {
    // A form field can be missing or plain text, and both are refused here before the base is
    // changed.
    if (!(file instanceof File)) throw new Refusal(422, ['A file is missing', '缺少文件']);
    // A file of the same name is replaced, not kept beside the new one.
    base.files = base.files.filter(({ name }) => name !== file.name);
    base.files.push({ name: file.name, type: file.type, content: file });
    base.indexedAt = Date.now() + indexingMs;
  }

  // A mounted base is shown as public and read-only whatever its source, with its creator as the
  // label. The index time is cut to minutes, with a space in place of the T.
  const answerOf = (base: KnowledgeBase, mounted = false) => ({
    id: base.id,
    name: base.name,
    source: mounted ? 'public' : base.source,
    assigned: base.source === 'teacher',
    read_only: mounted || base.source === 'teacher',
    is_public: base.is_public,
    metadata: {
      description: base.description,
      provenance_label: base.source === 'teacher' || mounted ? base.creator : '',
    },
    statistics: {
      raw_documents: base.files.length,
      last_indexed_at: new Date(base.indexedAt).toISOString().slice(0, 16).replace('T', ' '),
    },
    status: base.indexedAt > Date.now() ? 'indexing' : 'ready',
  });

  // Counts people, not mounts: one person who uses the base in three scenes adds 1.
  const marketAnswer = (base: KnowledgeBase) => ({
    id: base.id,
    name: base.name,
    description: base.description,
    creator_display_name: base.creator,
    file_count: base.files.length,
    mount_users: new Set(world.mounts.filter(({ id }) => id === base.id).map(({ user_id }) => user_id)).size,
  });

  // A passage is one line that contains the query in any case. Lines keep the order of the files,
  // and top_k limits the result of this one base.
  async function passages(base: KnowledgeBase, query: string, top_k: number) {
    const texts = await Promise.all(base.files.map((file) => bytesOf(file).text()));
    return texts
      .flatMap((text) => text.split(/\n+/))
      .filter((line) => line.toLowerCase().includes(query.toLowerCase()))
      .slice(0, top_k)
      .map((content) => ({ content }));
  }

  app.get(path, (c) => {
    // Starts from the market, so a mounted base drops out of the list once it is deleted or no
    // longer public.
    const mounted = market(c).filter(({ id }) => mountsOf(c, id).length > 0);
    return c.json({
      knowledge_bases: [
        ...ownBases(c).map((base) => answerOf(base)),
        ...(c.req.query('include_public_mounted') ? mounted.map((base) => answerOf(base, true)) : []),
      ],
    });
  });

  app.post(path, async (c) => {
    const form = await c.req.formData();
    // The form also carries the file; the schema drops fields it doesn't name, so only the three
    // texts come out.
    const { name, description, visibility } = newBase.parse(Object.fromEntries(form));
    // Names need to be unique only within one person's bases, because the routes find a person's
    // base by its name.
    if (ownBases(c).some((base) => base.name === name)) {
      throw new Refusal(409, ['You already have a knowledge base of this name', '已有同名知识库']);
    }
    const { user_id, display_name } = c.var.person;
    const base = found({
      owner: user_id,
      creator: display_name,
      source: 'user',
      name,
      description,
      is_public: visibility === 'public',
      files: [],
      indexedAt: 0,
    });
    await addFile(base, form.get('files'));
    return c.json(answerOf(base));
  });

  // The fixed paths have to be registered before the GET route with :name, which would otherwise
  // take "market" or "rag-providers" for the name of a base.
  app.get(`${path}/supported-file-types`, (c) =>
    c.json({ extensions: ['.pdf', '.docx', '.pptx', '.md', '.txt', '.csv', '.png', '.jpg'] }),
  );

  app.get(`${path}/rag-providers`, (c) => c.json({ providers: [{ id: 'llamaindex', name: 'Standard' }] }));

  app.post(`${path}/search-all`, async (c) => {
    const { query, top_k } = await readBody(c, searchShape);
    // The limit applies to each base: with a top_k of 5 and three bases, up to 15 passages come
    // back. Bases without a match are left out.
    const results = await Promise.all(
      ownBases(c).map(async (base) => ({
        kb_name: base.name,
        sources: await passages(base, query, top_k),
      })),
    );
    return c.json({ results: results.filter(({ sources }) => sources.length > 0) });
  });

  app.get(`${path}/market`, (c) => {
    // Without q the query is empty, which every text contains, so the whole market is returned.
    const query = (c.req.query('q') ?? '').toLowerCase();
    const matching = market(c).filter(({ name, description }) =>
      `${name} ${description}`.toLowerCase().includes(query),
    );
    return c.json(matching.map(marketAnswer));
  });

  app.get(`${path}/:id/quote`, (c) => {
    const base = findPublic(c);
    const { scope_type, scope_id } = c.req.query();
    const mounts = mountsOf(c, base.id);
    // The two flags differ in reach: mounted_any looks at all scenes of this person,
    // already_mounted only at the scene in the query.
    return c.json({
      ...marketAnswer(base),
      mounted_any: mounts.length > 0,
      already_mounted: mounts.some((mount) => mount.scope_type === scope_type && mount.scope_id === scope_id),
    });
  });

  app.post(`${path}/:id/mount`, async (c) => {
    const { id } = findPublic(c);
    const { scope_type, scope_id } = await readBody(c, mountShape);
    world.mounts.push({ user_id: c.var.person.user_id, id, scope_type, scope_id });
    return c.json({ mounted: true });
  });

  app.get(`${path}/:name`, (c) => c.json(answerOf(findOwn(c))));

  app.delete(`${path}/:name`, (c) => {
    const gone = findWritable(c);
    // The mounts of the base stay in the world, but listing starts from the bases, so they no
    // longer have any effect there.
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
    return c.json({ sources: await passages(findOwn(c), query, top_k) });
  });

  app.post(`${path}/:name/upload`, async (c) => {
    // The base is looked up before the form is read, so a missing or read-only base is refused
    // whatever was sent.
    await addFile(findWritable(c), (await c.req.formData()).get('files'));
    return c.json({ ok: true });
  });

  app.post(`${path}/:name/reindex`, (c) => {
    // Uses findOwn, so a base from a teacher can be indexed again although its files can't be
    // changed.
    findOwn(c).indexedAt = Date.now() + indexingMs;
    return c.json({ ok: true });
  });

  app.get(`${path}/:name/progress`, (c) => {
    const left = findOwn(c).indexedAt - Date.now();
    // With 4,500 of the 6,000 ms left, the progress is 0.25.
    return c.json(left > 0 ? { status: 'indexing', progress: 1 - left / indexingMs } : { status: 'idle' });
  });

  app.get(`${path}/:name/files`, (c) =>
    c.json({
      files: findOwn(c).files.map((file) => ({
        name: file.name,
        size: bytesOf(file).size,
        mime_type: file.type,
      })),
    }),
  );

  app.get(`${path}/:name/files/:file`, (c) => {
    const file = findOwn(c).files.find(({ name }) => name === c.req.param('file'));
    if (!file) throw new Refusal(404, ['This file no longer exists', '该文件已不存在']);
    return new Response(bytesOf(file), { headers: { 'Content-Type': file.type } });
  });

  app.delete(`${path}/:name/files/:file`, (c) => {
    const base = findWritable(c);
    // A name that isn't there changes nothing and still gives 204. Deleting doesn't start the
    // index again.
    base.files = base.files.filter(({ name }) => name !== c.req.param('file'));
    return c.body(null, 204);
  });
}
