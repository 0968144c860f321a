import { z } from 'zod';

import { inLanguage, readBody, Refusal, type App, type Call } from './requests';

interface Writing {
  id: string;
  title: string;
  content: string;
  updated_at: number;
}

/** Texts that people write, with the AI's help. */
export function addCoWriter(app: App) {
  const writings = new Map<number, Writing[]>();

  function find(c: Call): Writing {
    const { user_id } = c.var.person;
    const own = writings.get(user_id) ?? sampleWritings(c);
    writings.set(user_id, own);
    const found = own.find(({ id }) => id === c.req.param('id'));
    if (!found) throw new Refusal(404, ['This document no longer exists', '该文档已不存在']);
    return found;
  }

  const answer = (writing: Writing) => ({
    ...writing,
    word_count: writing.content.length,
    status: 'in_progress',
  });

  app.get('/api/documents/:id', (c) => c.json(answer(find(c))));

  app.put('/api/documents/:id', async (c) => {
    const text = z.string().nullable();
    const { title, content } = await readBody(c, z.object({ title: text, content: text }));
    const writing = find(c);
    writing.title = title ?? writing.title;
    writing.content = content ?? writing.content;
    writing.updated_at = Date.now() / 1000;
    return c.json(answer(writing));
  });
}

const sampleWritings = (c: Call): Writing[] => [
  {
    id: '1',
    title: inLanguage(c, ['A walk by the river', '河边散步']),
    content: inLanguage(c, [
      'On Sunday we walked along the river.\n\nThe water was low, and my brother found a frog.',
      '星期天，我们沿着河边散步。\n\n水很浅，弟弟发现了一只青蛙。',
    ]),
    updated_at: Date.now() / 1000 - 7200,
  },
];
