/*
 * Serves the reading routes under `/api/reading` from the arrays in `world.reading`, where
 * materials hold their own pages, position, bookmarks and annotations, and workspaces refer to
 * materials by id. A middleware first puts samples on a newcomer's shelf; the routes then look
 * things up among what the person owns, change those objects in place and answer with a reduced
 * view. `makeMaterial` and `makeCollection` add to the world for the routes and the samples alike.
 * The routes read `c.var.person`, so `addReading` has to run after the sign-in check is
 * registered.
 */
import { z } from 'zod';

import { createSession } from './chat/sessions';
import { beginsWithNothing } from './people';
import { sampleReading } from './readingSamples';
import { inLanguage, readBody, Refusal, type App, type Call } from './requests';
import type { World } from './world';

/**
 * Locators count pages from 1, while `units` is indexed from 0: locator 3 is `units[2]`.
 */
export interface ReadingMaterial {
  material_id: string;
  owner: number;
  title: string;
  filename: string;
  /** Until then, the server works on it. */
  readyAt: number;
  /**
   * Outweighs `readyAt`: a failed material counts as failed even while its working time still
   * runs.
   */
  failed?: boolean;
  /** The texts of its pages. */
  units: string[];
  /**
   * Held back from answers until the material is ready.
   */
  outline: { title: string; level: number; locator: number }[];
  position: { locator: number; percentage: number; source_anchor: string };
  bookmarks: { bookmark_id: string; locator: number; label: string }[];
  annotations: Annotation[];
}

/**
 * Taken from the parsed shape, so `note` is a string here even if the body left it out.
 */
type Annotation = z.infer<typeof annotationShape> & { annotation_id: string; author: string };

export interface ReadingWorkspace {
  workspace_id: string;
  owner: number;
  title: string;
  description: string;
  /**
   * Empty when the collection was made without materials.
   */
  active_material_id: string;
  /**
   * Ids in the order of the tabs. An id that is no longer on the owner's shelf makes
   * `workspaceAnswer` refuse with 404, so deleting a material has to take its id out of here.
   */
  materials: string[];
}

/**
 * Milliseconds, added to `Date.now()` when something is uploaded or imported.
 */
const workTime = 2000;
/**
 * 209,715,200 bytes, as told by `supported-formats`.
 */
const maxBytes = 200 * 1024 * 1024;

/**
 * With the `u` flag a complete surrogate pair is read as one character beyond this range, so an
 * emoji passes. Half of one, as left by cutting a string between its two code units, matches and
 * is refused.
 */
const wellFormed = z.string().refine((text) => !/[\uD800-\uDFFF]/u.test(text), 'half a character');
/**
 * Despite its name, `percentage` is a fraction: half of the text is 0.5, and 50 is refused.
 */
const positionShape = z.object({
  locator: z.int().positive(),
  percentage: z.number().min(0).max(1),
  source_anchor: z.string(),
});
/**
 * The limit counts UTF-16 units, so an emoji takes two or more of the 60. An empty label is
 * accepted.
 */
const bookmarkShape = z.object({ locator: z.int().positive(), label: wellFormed.max(60) });
const annotationShape = z.object({
  locator: z.int().positive(),
  quote: wellFormed.min(1).max(2000),
  note: z.string().default(''),
  color: z.string(),
  kind: z.string(),
  selectors: z.array(
    z.object({
      type: z.literal('TextQuoteSelector'),
      exact: wellFormed,
      prefix: wellFormed.max(128),
      suffix: wellFormed.max(128),
    }),
  ),
});
/**
 * The title must not be empty, but the list of materials may be.
 */
const collectionShape = z.object({ title: z.string().min(1), material_ids: z.array(z.string()) });
/**
 * The addresses are plain strings here, because the route parses them itself and refuses bad ones
 * with its own text.
 */
const linksShape = z.object({ urls: z.array(z.string()).min(1), workspace_title: z.string().optional() });

/**
 * Lives as long as the module, so several worlds in one process share the count and their ids
 * don't collide.
 */
let lastId = 0;
/**
 * The count in hexadecimal, padded to 12 digits: the 26th id, if it is for a material, is
 * `rm_00000000001a`. The kinds share one count.
 */
const newId = (kind: string) => `${kind}_${(lastId += 1).toString(16).padStart(12, '0')}`;

/** Tests may ask for very long ones. */
export function makeMaterial(
  world: World,
  owner: number,
  material: Pick<ReadingMaterial, 'title' | 'units'> & Partial<ReadingMaterial>,
): ReadingMaterial {
  // The caller's fields are spread last and replace these defaults, even the id. A `readyAt` of 0
  // lies in the past, so a material is ready at once unless told otherwise.
  const made: ReadingMaterial = {
    material_id: newId('rm'),
    owner,
    filename: `${material.title}.md`,
    readyAt: 0,
    outline: [],
    position: { locator: 1, percentage: 0, source_anchor: '' },
    bookmarks: [],
    annotations: [],
    ...material,
  };
  // The array keeps this same object, so later changes to what is returned show up in the world.
  world.reading.materials.push(made);
  return made;
}

export function makeCollection(
  world: World,
  owner: number,
  title: string,
  materials: ReadingMaterial[],
  description = '',
): ReadingWorkspace {
  const ids = materials.map(({ material_id }) => material_id);
  // The first material becomes the active one.
  const made = {
    workspace_id: newId('rw'),
    owner,
    title,
    description,
    active_material_id: ids[0] ?? '',
    materials: ids,
  };
  // Put at the front, so the newest collection is listed first, whereas materials are listed
  // oldest first.
  world.reading.workspaces.unshift(made);
  return made;
}

/** Two passages of a material, the later one first, as the companion names them. */
export function placesIn(world: World, owner: number, materialId: unknown) {
  // The id may be of any type: strict comparison finds nothing for a number or `undefined`, and
  // the result is then an empty list.
  const material = world.reading.materials.find(
    (one) => one.owner === owner && one.material_id === materialId,
  );
  // Keeps the order in which the annotations are stored. The sample about light stores the
  // assistant's note on page 4 before the one on page 3, and that order comes out here.
  return (material?.annotations ?? [])
    .filter(({ author }) => author === 'assistant')
    .map(({ locator, quote }) => ({ material_id: materialId, locator, quote }));
}

export function addReading(app: App, world: World) {
  const path = '/api/reading';
  // Remembers who has had the samples, so that someone who deletes them doesn't get them back with
  // the next request.
  const welcomed = new Set<number>();

  /** Everyone finds something to read at first. */
  app.use(`${path}/*`, (c, next) => {
    const { user_id } = c.var.person;
    if (!welcomed.has(user_id) && !beginsWithNothing(user_id)) {
      welcomed.add(user_id);
      // The language of this first request is fixed in the stored texts; a later request in the
      // other language doesn't translate them.
      sampleReading(world, user_id, (pair) => inLanguage(c, pair));
    }
    return next();
  });

  // Filtering makes new arrays around the same objects. Changing a found material changes the
  // world, but adding to these arrays would not.
  function shelfOf(c: Call) {
    const { user_id } = c.var.person;
    const isOwn = ({ owner }: { owner: number }) => owner === user_id;
    return {
      workspaces: world.reading.workspaces.filter(isOwn),
      materials: world.reading.materials.filter(isOwn),
    };
  }

  // The id comes from the route unless one is passed in, as for ids from a body or a collection.
  // Someone else's material gives the same 404 as one that doesn't exist.
  function findMaterial(c: Call, id = c.req.param('material')): ReadingMaterial {
    const found = shelfOf(c).materials.find(({ material_id }) => material_id === id);
    if (!found) throw new Refusal(404, ['This material no longer exists', '该素材已不存在']);
    return found;
  }

  function findWorkspace(c: Call): ReadingWorkspace {
    const id = c.req.param('workspace');
    const found = shelfOf(c).workspaces.find(({ workspace_id }) => workspace_id === id);
    if (!found) throw new Refusal(404, ['This reading collection no longer exists', '该阅读集已不存在']);
    return found;
  }

  // The status is worked out anew for every answer, without a timer. A file uploaded at 10,000 ms
  // has a `readyAt` of 12,000: it is processing up to 11,999 and ready from 12,000 on.
  function answerOf({ material_id, title, filename, readyAt, failed, units, outline }: ReadingMaterial) {
    const status = failed ? 'failed' : readyAt > Date.now() ? 'processing' : 'ready';
    const isReady = status === 'ready';
    return {
      material_id,
      title,
      filename,
      status,
      unit_count: isReady ? units.length : 0,
      outline: isReady ? outline : [],
    };
  }

  // Takes `owner` and the bare ids out of the answer and puts a tab with the material's current
  // status in place of each id.
  const workspaceAnswer = (c: Call, { materials, owner, ...workspace }: ReadingWorkspace) => ({
    ...workspace,
    tabs: materials.map((id) => ({ material: answerOf(findMaterial(c, id)) })),
  });

  app.get(`${path}/supported-formats`, (c) =>
    c.json({ max_bytes: maxBytes, extensions: ['.pdf', '.docx', '.md', '.txt', '.epub', '.html'] }),
  );

  app.get(`${path}/materials`, (c) => c.json(shelfOf(c).materials.map(answerOf)));

  app.post(`${path}/materials`, async (c) => {
    const file = (await c.req.formData()).get('file');
    // `get` gives null for a missing field and a string for a plain text field; both end here.
    if (!(file instanceof File)) throw new Refusal(422, ['A file is missing', '缺少文件']);
    const text = await file.text();
    // The title loses just the last extension: `notes.v2.md` becomes `notes.v2`. Form feeds
    // separate pages, so a text without one is a single page. A blank file has failed from the
    // start.
    const added = makeMaterial(world, c.var.person.user_id, {
      title: file.name.replace(/\.\w+$/, ''),
      filename: file.name,
      readyAt: Date.now() + workTime,
      failed: text.trim() === '',
      units: text.split('\f'),
    });
    return c.json(answerOf(added));
  });

  app.get(`${path}/library/materials`, (c) => {
    // Without a search this is the empty string, which every title contains, so the whole shelf is
    // returned.
    const search = (c.req.query('search') ?? '').toLowerCase();
    const found = shelfOf(c).materials.filter(({ title }) => title.toLowerCase().includes(search));
    return c.json({ materials: found.map(answerOf) });
  });

  /** A page is imported at once as a collection, unless it holds nothing to read. */
  app.post(`${path}/library/import-urls`, async (c) => {
    const { urls, workspace_title } = await readBody(c, linksShape);
    const pages = urls.map((url) => URL.parse(url));
    // `URL.parse` gives null instead of throwing, and null fails the test like a wrong protocol
    // does. One bad address refuses the whole request before anything is made.
    if (pages.some((page) => !/^https?:$/.test(page?.protocol ?? ''))) {
      throw new Refusal(422, ['This is not the address of a web page', '这不是网页地址']);
    }
    const materials = pages
      .filter((page) => !page?.pathname.endsWith('.mp4'))
      .map((page) =>
        makeMaterial(world, c.var.person.user_id, {
          title: page?.hostname ?? '',
          readyAt: Date.now() + workTime,
          units: [
            `<h1>${page?.hostname}</h1><p>${inLanguage(c, ['What the page says.', '网页的内容。'])}</p>`,
          ],
        }),
      );
    // No collection is made in this case, and the answer has no `workspace` key.
    if (materials.length === 0) return c.json({ materials: [] });
    // `??` replaces a missing title, not an empty one.
    const title = workspace_title ?? materials[0]?.title ?? '';
    const workspace = makeCollection(world, c.var.person.user_id, title, materials);
    return c.json({ workspace: workspaceAnswer(c, workspace), materials: materials.map(answerOf) });
  });

  app.get(`${path}/materials/:material`, (c) => c.json(answerOf(findMaterial(c))));

  app.delete(`${path}/materials/:material`, (c) => {
    const gone = findMaterial(c);
    // Puts a new array in place, so code that needs the current list has to read it through
    // `world.reading`.
    world.reading.materials = world.reading.materials.filter((material) => material !== gone);
    // Without this the collections would keep a dead id, and answering with them would fail with
    // 404.
    for (const workspace of world.reading.workspaces) {
      workspace.materials = workspace.materials.filter((id) => id !== gone.material_id);
    }
    return c.body(null, 204);
  });

  app.get(`${path}/materials/:material/units/:unit`, (c) => {
    // Anything that isn't a page number falls through to the 404 below: `abc` becomes NaN and `0`
    // looks up index -1, both undefined. An empty page is still answered, as the check is for
    // undefined.
    const locator = Number(c.req.param('unit'));
    const text = findMaterial(c).units[locator - 1];
    if (text === undefined) throw new Refusal(404, ['There is no such page', '没有这一页']);
    return c.json({ locator, text });
  });

  // The reverse of the split on upload, so an uploaded text comes back with its form feeds.
  app.get(`${path}/materials/:material/raw`, (c) => c.text(findMaterial(c).units.join('\f')));

  app.get(`${path}/materials/:material/position`, (c) => c.json(findMaterial(c).position));

  app.put(`${path}/materials/:material/position`, async (c) => {
    // The material is looked up before the body is read, so a missing one gives 404 even if the
    // body is wrong, too.
    findMaterial(c).position = await readBody(c, positionShape);
    return c.body(null, 204);
  });

  app.get(`${path}/materials/:material/bookmarks`, (c) => c.json({ bookmarks: findMaterial(c).bookmarks }));

  app.post(`${path}/materials/:material/bookmarks`, async (c) => {
    // Here the body is checked first: a wrong one gives 422 whether or not the material exists.
    const bookmark = { bookmark_id: newId('bm'), ...(await readBody(c, bookmarkShape)) };
    findMaterial(c).bookmarks.push(bookmark);
    return c.json(bookmark);
  });

  app.delete(`${path}/materials/:material/bookmarks/:id`, (c) => {
    const material = findMaterial(c);
    // An unknown id removes nothing and is still answered with 204.
    material.bookmarks = material.bookmarks.filter(({ bookmark_id }) => bookmark_id !== c.req.param('id'));
    return c.body(null, 204);
  });

  app.get(`${path}/materials/:material/annotations`, (c) => c.json(findMaterial(c).annotations));

  app.put(`${path}/materials/:material/annotations`, async (c) => {
    // The body is spread last, yet it can't replace the id or the author, because zod drops keys
    // that the shape doesn't name.
    const made = { annotation_id: newId('an'), author: 'user', ...(await readBody(c, annotationShape)) };
    findMaterial(c).annotations.push(made);
    return c.json(made);
  });

  app.delete(`${path}/materials/:material/annotations/:id`, (c) => {
    const material = findMaterial(c);
    material.annotations = material.annotations.filter(
      ({ annotation_id }) => annotation_id !== c.req.param('id'),
    );
    return c.body(null, 204);
  });

  app.get(`${path}/workspaces`, (c) => {
    const search = (c.req.query('search') ?? '').toLowerCase();
    const found = shelfOf(c).workspaces.filter(({ title }) => title.toLowerCase().includes(search));
    return c.json({ workspaces: found.map((workspace) => workspaceAnswer(c, workspace)) });
  });

  app.post(`${path}/workspaces`, async (c) => {
    const { title, material_ids } = await readBody(c, collectionShape);
    // The first id that isn't on the shelf throws, before a collection is made.
    const materials = material_ids.map((id) => findMaterial(c, id));
    const workspace = makeCollection(world, c.var.person.user_id, title, materials);
    return c.json({ workspace: workspaceAnswer(c, workspace) });
  });

  app.get(`${path}/workspaces/:workspace`, (c) =>
    c.json({ workspace: workspaceAnswer(c, findWorkspace(c)) }),
  );

  app.post(`${path}/workspaces/:workspace/materials`, async (c) => {
    const workspace = findWorkspace(c);
    const shape = z.object({ material_id: z.string(), make_active: z.boolean() });
    const { material_id, make_active } = await readBody(c, shape);
    // The lookup throws before the push, so an unknown id leaves the collection as it was.
    workspace.materials.push(findMaterial(c, material_id).material_id);
    if (make_active) workspace.active_material_id = material_id;
    return c.json({ workspace: workspaceAnswer(c, workspace) });
  });

  app.put(`${path}/workspaces/:workspace/materials/:material/active`, (c) => {
    const workspace = findWorkspace(c);
    workspace.active_material_id = findMaterial(c).material_id;
    return c.json({ workspace: workspaceAnswer(c, workspace) });
  });

  app.post(`${path}/workspaces/:workspace/sessions`, async (c) => {
    // Called for its refusal alone: a collection that is missing or someone else's gives 404
    // before a session is created.
    findWorkspace(c);
    const { title } = await readBody(c, z.object({ title: z.string(), active_material_id: z.string() }));
    const { session_id } = createSession(world, c.var.person.user_id, { title });
    return c.json({ session: { session_id, title } });
  });

  app.get(`${path}/workspaces/:workspace/openers`, (c) => {
    findWorkspace(c);
    // `as const` keeps the entries as pairs, which `inLanguage` needs; otherwise they would be
    // widened to arrays of strings.
    const suggestions = [
      ['What is this page about, in three sentences?', '用三句话说说这一页讲了什么？'],
      ['Where does the text explain this further?', '后文哪里进一步解释了这一点？'],
      ['Ask me a question to see whether I understood it.', '出一道题，看看我读懂了没有。'],
      ['Which words should I know?', '有哪些词我应该掌握？'],
    ] as const;
    return c.json({ suggestions: suggestions.map((pair) => inLanguage(c, pair)) });
  });

  app.get(`${path}/workspaces/:workspace/ask-hint`, (c) => {
    findWorkspace(c);
    return c.json({ hint: inLanguage(c, ['Ask about a word you don’t know', '有不认识的词可以问我']) });
  });
}
