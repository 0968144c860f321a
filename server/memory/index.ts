/*
 * Keeps per person, in this process, what was noted of their use of the app, the documents written
 * from it and the runs that rewrite them. No timer drives a run: whenever a request looks up a
 * person's memory, the steps that have fallen due are taken first, with their effects on the
 * documents. So the handlers go through that lookup, and a client sees a run move on by polling.
 * Starting, cancelling and undoing then work on the state it gives.
 */
import { z } from 'zod';

import { beginsWithNothing } from '../people';
import { inLanguage, readBody, Refusal, type App, type Call, type TextPair } from '../requests';
import { scriptOf, type Script } from './runs';
import { sampleDocs, sampleSurfaces } from './samples';

interface Entity {
  id: string;
  label: string;
  content: string;
  ts: string;
}

export interface Change extends Omit<Entity, 'id'> {
  kind: 'added' | 'modified' | 'removed';
  entity_id: string;
}

/** What one part of the app remembers. */
export interface Surface {
  entities: Entity[];
  changes: Change[];
  pending: Change[];
}

interface Run extends Script {
  id: string;
  layer: string;
  key: string;
  startedAt: number;
  status: 'running' | 'done' | 'error' | 'cancelled';
  events: Record<string, unknown>[];
  /** The document as it was, once it was rewritten. */
  before?: string;
}

interface Memory {
  surfaces: Map<string, Surface>;
  /** Markdown by layer and key. */
  docs: Map<string, string>;
  runs: Run[];
}

const newRun = z.object({
  layer: z.enum(['L2', 'L3']),
  key: z.string().min(1),
  mode: z.enum(['update', 'audit', 'dedup']),
  budget: z.number().nullable(),
  iterations: z.number().nullable(),
  language: z.enum(['en', 'zh']),
});

/** What the AI remembers of each person, and the runs that rewrite its documents. */
export function addMemory(app: App) {
  const path = '/api/memory';
  const memories = new Map<number, Memory>();
  let lastRun = 0;

  function memoryOf(c: Call): Memory {
    const say = (text: TextPair) => inLanguage(c, text);
    const { user_id } = c.var.person;
    const memory = memories.get(user_id) ?? {
      surfaces: new Map(beginsWithNothing(user_id) ? [] : sampleSurfaces(say)),
      docs: new Map(beginsWithNothing(user_id) ? [] : sampleDocs(say)),
      runs: [],
    };
    // Stored at once, so that later changes hold and the sample texts keep the language of the
    // first request.
    memories.set(user_id, memory);
    for (const run of memory.runs) goOn(run, memory.docs);
    return memory;
  }

  // An unknown surface gives an empty one that is not stored.
  function surfaceOf(c: Call): Surface {
    return (
      memoryOf(c).surfaces.get(c.req.param('surface') ?? '') ?? { entities: [], changes: [], pending: [] }
    );
  }

  function docOf(c: Call) {
    const { docs } = memoryOf(c);
    const name = `${c.req.param('layer')}/${c.req.param('key')}`;
    // An unknown document reads as empty, and comes into being with the first rewrite.
    return { content: docs.get(name) ?? '', rewrite: (next: string) => void docs.set(name, next) };
  }

  function runOf(c: Call): Run {
    const run = memoryOf(c).runs.find(({ id }) => id === c.req.param('id'));
    if (!run) throw new Refusal(404, ['This run is unknown', '找不到这次运行']);
    return run;
  }

  app.get(`${path}/snapshot/:surface`, (c) => {
    const { entities, pending } = surfaceOf(c);
    return c.json({ entities, pending_changes: pending });
  });

  app.get(`${path}/snapshot/:surface/changes`, (c) => {
    // The client has to send both: a missing number turns into NaN, and the slice is then empty.
    const [offset, limit] = [Number(c.req.query('offset')), Number(c.req.query('limit'))];
    return c.json({ changes: surfaceOf(c).changes.slice(offset, offset + limit) });
  });

  app.post(`${path}/snapshot/:surface/refresh`, (c) => {
    const surface = surfaceOf(c);
    const submitted = surface.pending;
    surface.pending = [];
    // Pending changes run from old to new and the log from new to old, hence the reversal.
    surface.changes = [...submitted.toReversed(), ...surface.changes];
    // Taken in order, with an added or modified entity going to the front. With the sample chat,
    // adding 4, modifying 2 and removing 3 turns the entities 1, 2, 3 into 2, 4, 1.
    for (const { kind, entity_id: id, label, content, ts } of submitted) {
      const others = surface.entities.filter((entity) => entity.id !== id);
      surface.entities = kind === 'removed' ? others : [{ id, label, content, ts }, ...others];
    }
    const count = (kind: Change['kind']) => submitted.filter((change) => change.kind === kind).length;
    return c.json({
      added: count('added'),
      modified: count('modified'),
      removed: count('removed'),
      pending: 0,
    });
  });

  app.get(`${path}/doc/:layer/:key`, (c) => c.json({ content: docOf(c).content }));

  app.put(`${path}/doc/:layer/:key`, async (c) => {
    const { content } = await readBody(c, z.object({ content: z.string() }));
    docOf(c).rewrite(content);
    return c.json({ ok: true });
  });

  app.post(`${path}/doc/:layer/:key/reset`, (c) => {
    docOf(c).rewrite('');
    return c.json({ ok: true });
  });

  app.delete(`${path}/doc/:layer/:key/entry/:entry`, (c) => {
    const { content, rewrite } = docOf(c);
    const lines = content.split('\n');
    // Just list lines can go; headings and footnotes that name the entry stay. The id is looked
    // for anywhere in the line, so an entry that carries it as a footnote mark is found too.
    const others = lines.filter((line) => !line.startsWith('- ') || !line.includes(c.req.param('entry')));
    if (others.length === lines.length) throw new Refusal(404, ['This entry is gone', '该条目已不存在']);
    rewrite(others.join('\n'));
    return c.json({ ok: true });
  });

  app.delete(`${path}/all`, (c) => {
    const { surfaces } = memoryOf(c);
    const traces = [...surfaces.values()].reduce((sum, { entities }) => sum + entities.length, 0);
    // An empty memory is put in place rather than the old one deleted, or the next request would
    // bring the samples back.
    memories.set(c.var.person.user_id, { surfaces: new Map(), docs: new Map(), runs: [] });
    return c.json({ traces });
  });

  app.get(`${path}/overview`, (c) => {
    const { surfaces, docs } = memoryOf(c);
    return c.json({ surfaces: [...surfaces.keys()], docs: [...docs.keys()] });
  });

  // One earlier text is kept per run, so there is at most one thing to undo. The test is for
  // undefined, since an empty text is a valid one to go back to.
  const answerOf = ({ id, layer, key, status, before }: Run) => ({
    id,
    layer,
    key,
    status,
    undo_count: before === undefined ? 0 : 1,
  });

  app.get(`${path}/runs`, (c) => {
    const { layer, key } = c.req.query();
    const runs = memoryOf(c).runs.filter(
      (run) => run.status === 'running' && (!layer || run.layer === layer) && (!key || run.key === key),
    );
    return c.json({ runs: runs.map(answerOf) });
  });

  app.post(`${path}/runs/start`, async (c) => {
    const { layer, key, mode, language } = await readBody(c, newRun);
    const { runs } = memoryOf(c);
    // Nothing is awaited between this test and the push, so two requests can't both start a run on
    // one document.
    if (runs.some((run) => run.status === 'running' && run.layer === layer && run.key === key)) {
      throw new Refusal(409, ['This is being rewritten already', '这份记忆正在更新中']);
    }
    const script = scriptOf(mode, key, ([en, zh]) => (language === 'en' ? en : zh));
    const id = `run-${(lastRun += 1)}`;
    const run: Run = { ...script, id, layer, key, startedAt: Date.now(), status: 'running', events: [] };
    runs.push(run);
    return c.json(answerOf(run));
  });

  app.get(`${path}/runs/:id`, (c) => c.json(answerOf(runOf(c))));

  app.get(`${path}/runs/:id/events/poll`, (c) => {
    const { events, status } = runOf(c);
    // The client sends the cursor back as since: with 5 events, since 3 gives the events 3 and 4
    // and the cursor 5.
    return c.json({ events: events.slice(Number(c.req.query('since'))), cursor: events.length, status });
  });

  app.post(`${path}/runs/:id/cancel`, (c) => {
    const run = runOf(c);
    // The lookup above has already taken the due steps, so a run whose last step was due counts as
    // ended.
    if (run.status !== 'running') throw new Refusal(409, ['This run has ended already', '这次运行已经结束']);
    tell(run, { stage: 'cancelled' });
    tell(run, { stage: 'run_ended', status: 'cancelled' });
    run.status = 'cancelled';
    return c.json({ ok: true });
  });

  app.post(`${path}/runs/:id/undo`, (c) => {
    const run = runOf(c);
    if (run.before === undefined) throw new Refusal(409, ['There is nothing to undo', '没有可以撤销的内容']);
    memoryOf(c).docs.set(`${run.layer}/${run.key}`, run.before);
    // Makes a second undo of the same run fail with 409.
    run.before = undefined;
    const { seq, ts, ...payload } = tell(run, { stage: 'undo_applied', remaining: 0, undo_depth: 0 });
    return c.json({ undo_count: 0, event: { seq, ts, payload } });
  });
}

/** Takes the steps whose time has come. */
function goOn(run: Run, docs: Memory['docs']) {
  const name = `${run.layer}/${run.key}`;
  while (run.status === 'running') {
    const step = run.steps[run.events.length];
    // The number of events told is the place in the script, and also sets when the next step is
    // due. An update at 70 ms a step rewrites at step 20, 1.4 seconds after the start, and ends at
    // step 24. After a long pause the loop catches up in one go.
    if (!step || Date.now() < run.startedAt + run.events.length * run.paceMs) return;
    // The function is kept out of the event, which is sent to the client as JSON.
    const { rewrite, ...event } = step;
    if (rewrite) {
      run.before = docs.get(name) ?? '';
      docs.set(name, rewrite(run.before));
    }
    tell(run, event);
    if (event.stage === 'run_ended') run.status = event.status === 'done' ? 'done' : 'error';
  }
}

function tell(run: Run, event: Record<string, unknown>) {
  const told = { seq: run.events.length, ts: Date.now() / 1000, ...event };
  run.events.push(told);
  return told;
}
