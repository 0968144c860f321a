/*
 * Keeps notebooks and the records saved in them per person, in memory. Handlers reach a notebook
 * through the caller's own list, so an id from somebody else's gives a 404. That list is made on
 * first use, with samples or empty, and stays the same array until a notebook is deleted. The
 * overview of notebooks is sent without records, just with their number; a single notebook comes
 * with all of them.
 */
import { z } from 'zod';

import { beginsWithNothing } from './people';
import { inLanguage, readBody, Refusal, type App, type Call } from './requests';

interface Notebook {
  id: string;
  name: string;
  description: string;
  icon: string;
  color: string;
  records: SavedRecord[];
}

interface SavedRecord {
  id: string;
  type: string;
  title: string;
  summary: string;
  output: string;
  created_at: number;
}

/**
 * Trimmed before the length is tested, so a name of blanks is refused.
 */
const newNotebook = z.object({ name: z.string().trim().min(1) });

/**
 * The question may be empty, but a record needs a title, some output and at least one notebook.
 */
const newRecord = z.object({
  notebook_ids: z.array(z.string()).min(1),
  record_type: z.string(),
  title: z.string().min(1),
  user_query: z.string(),
  output: z.string().min(1),
});

export function addNotebooks(app: App) {
  const notebooks = new Map<number, Notebook[]>();
  // One counter for the notebooks and records of all people, so a number isn't given twice. If
  // samples are made first, they get nb-1, rec-2, rec-3, nb-4 and rec-5.
  let lastId = 0;
  const newId = (kind: string) => `${kind}-${(lastId += 1)}`;

  function notebooksOf(c: Call): Notebook[] {
    const { user_id } = c.var.person;
    const own = notebooks.get(user_id) ?? (beginsWithNothing(user_id) ? [] : sampleNotebooks(c, newId));
    // Stored even when empty. Someone who deletes the last notebook keeps an empty list, which is
    // not undefined, and so doesn't get the samples again.
    notebooks.set(user_id, own);
    return own;
  }

  function findNotebook(c: Call, id: string | undefined): Notebook {
    const found = notebooksOf(c).find((notebook) => notebook.id === id);
    if (!found) throw new Refusal(404, ['This notebook no longer exists', '该笔记本已不存在']);
    return found;
  }

  app.get('/api/notebooks', (c) =>
    c.json({
      notebooks: notebooksOf(c).map(({ records, ...notebook }) => ({
        ...notebook,
        record_count: records.length,
      })),
    }),
  );

  app.post('/api/notebooks', async (c) => {
    const { name } = await readBody(c, newNotebook);
    const notebook = { id: newId('nb'), name, description: '', icon: 'book', color: '', records: [] };
    notebooksOf(c).push(notebook);
    return c.json({ notebook });
  });

  app.post('/api/notebooks/actions/add-record', async (c) => {
    const { notebook_ids, record_type, title, user_query, output } = await readBody(c, newRecord);
    // Shared by the copies: the summary is the start of the question, cut at 120 characters.
    const saved = {
      type: record_type,
      title,
      summary: user_query.slice(0, 120),
      output,
      created_at: Date.now() / 1000,
    };
    // The map finds all notebooks before the first record goes in, so one unknown id refuses the
    // request with nothing saved. Each copy gets an id of its own, and stands at the top of its
    // notebook.
    for (const notebook of notebook_ids.map((id) => findNotebook(c, id))) {
      notebook.records.unshift({ id: newId('rec'), ...saved });
    }
    return c.json({ ok: true });
  });

  app.get('/api/notebooks/:id', (c) => {
    const notebook = findNotebook(c, c.req.param('id'));
    return c.json({ ...notebook, record_count: notebook.records.length });
  });

  app.delete('/api/notebooks/:id', (c) => {
    const gone = findNotebook(c, c.req.param('id'));
    // Replaces the array after the lookup has shown that the notebook exists; the comparison is by
    // object.
    notebooks.set(
      c.var.person.user_id,
      notebooksOf(c).filter((notebook) => notebook !== gone),
    );
    return c.body(null, 204);
  });

  app.delete('/api/notebooks/:id/records/:record', (c) => {
    const notebook = findNotebook(c, c.req.param('id'));
    // A record that isn't there is no error: the answer is 204 all the same.
    notebook.records = notebook.records.filter(({ id }) => id !== c.req.param('record'));
    return c.body(null, 204);
  });
}

function sampleNotebooks(c: Call, newId: (kind: string) => string): Notebook[] {
  // In seconds, like the time of a newly saved record.
  const daysAgo = (days: number) => Date.now() / 1000 - days * 86_400;
  return [
    {
      id: newId('nb'),
      name: inLanguage(c, ['Maths methods', '数学解题方法']),
      description: inLanguage(c, ['Ways to solve that I want to remember', '想记住的解题思路']),
      icon: 'book',
      color: '#4A7DE0',
      records: [
        {
          id: newId('rec'),
          type: 'chat',
          title: inLanguage(c, ['Completing the square', '配方法']),
          summary: inLanguage(c, ['How do I find the vertex of a parabola?', '怎样求抛物线的顶点？']),
          output: inLanguage(c, [
            '## User\nHow do I find the vertex of $y = x^2 - 6x + 5$?\n\n## Assistant\nComplete the square:\n\n$$y = (x - 3)^2 - 4$$\n\nSo the vertex is **(3, −4)**.',
            '## User\n怎样求 $y = x^2 - 6x + 5$ 的顶点？\n\n## Assistant\n先配方：\n\n$$y = (x - 3)^2 - 4$$\n\n所以顶点是 **(3, −4)**。',
          ]),
          created_at: daysAgo(1),
        },
        {
          id: newId('rec'),
          type: 'quiz',
          title: inLanguage(c, ['Quadratic functions, ten questions', '二次函数十题']),
          summary: inLanguage(c, ['Eight right, two to look at again', '答对八题，两题需要再看']),
          output: inLanguage(c, [
            '1. The axis of $y = x^2 - 4x$ is $x = 2$.\n2. It opens upwards, since $a > 0$.',
            '1. $y = x^2 - 4x$ 的对称轴是 $x = 2$。\n2. 因为 $a > 0$，所以开口向上。',
          ]),
          created_at: daysAgo(4),
        },
      ],
    },
    {
      id: newId('nb'),
      name: inLanguage(c, ['Science notes', '科学笔记']),
      description: '',
      icon: 'folder',
      color: '#34C759',
      records: [
        {
          id: newId('rec'),
          type: 'book',
          title: inLanguage(c, ['Why the sky is blue', '天空为什么是蓝色的']),
          summary: inLanguage(c, [
            'Short waves are scattered more than long ones.',
            '短波比长波更容易被散射。',
          ]),
          output: inLanguage(c, [
            'Air scatters **blue** light far more than red light, so it reaches us from every side.',
            '空气对**蓝光**的散射远强于红光，所以蓝光从四面八方来到我们眼中。',
          ]),
          created_at: daysAgo(9),
        },
      ],
    },
  ];
}
