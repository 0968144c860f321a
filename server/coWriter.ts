/*
 * Keeps each person's documents in memory and lets them be listed, read, created, changed and
 * deleted, plus one action that edits a given text. The document routes go through writingsOf,
 * which fills a person's list on first use and then hands out that same array, so pushing,
 * splicing and assigning to an entry change the stored state directly. The edit action stores
 * nothing; it returns a text made by fixed rules.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { z } from 'zod';

import { beginsWithNothing } from './people';
import { inLanguage, readBody, Refusal, type App, type Call, type TextPair } from './requests';

interface Writing {
  id: string;
  title: string;
  content: string;
  status: 'in_progress' | 'done';
  updated_at: number;
}

const words = z.string().nullable();
const texts = z.object({ title: words, content: words });

const edit = z.object({
  text: z.string(),
  instruction: z.string().trim().min(1),
  action: z.enum(['rewrite', 'shorten', 'expand']),
  source: words,
  kb_name: words,
});

/** Texts that people write, with the AI's help. */
export function addCoWriter(app: App) {
  const writings = new Map<number, Writing[]>();
  // Shared by all people. New ids start at 101, clear of the samples, which take 1 to 3.
  let lastId = 100;

  // The samples are made once, in the language of the first request, and stay in it afterwards.
  function writingsOf(c: Call): Writing[] {
    const { user_id } = c.var.person;
    const own = writings.get(user_id) ?? (beginsWithNothing(user_id) ? [] : sampleWritings(c));
    writings.set(user_id, own);
    return own;
  }

  function find(c: Call): Writing {
    const found = writingsOf(c).find(({ id }) => id === c.req.param('id'));
    if (!found) throw new Refusal(404, ['This document no longer exists', '该文档已不存在']);
    return found;
  }

  // word_count is the length of the string, not a count of words: “The sun” gives 7.
  const answer = (writing: Writing) => ({ ...writing, word_count: writing.content.length });

  app.get('/api/documents', (c) =>
    c.json({
      documents: writingsOf(c)
        .toSorted((one, other) => other.updated_at - one.updated_at)
        .map(answer),
    }),
  );

  app.post('/api/documents', async (c) => {
    const { title, content } = await readBody(c, texts);
    const writing: Writing = {
      id: String((lastId += 1)),
      title: title ?? '',
      content: content ?? '',
      status: 'in_progress',
      updated_at: Date.now() / 1000,
    };
    writingsOf(c).push(writing);
    return c.json(answer(writing));
  });

  app.post('/api/documents/actions/edit', async (c) => {
    const wish = await readBody(c, edit);
    // Words that call up each way in which it can go.
    if (wish.instruction.includes('slow')) await pause(3000);
    // Checked after the pause, so “slow” and “fail” together give a refusal after three seconds.
    if (wish.instruction.includes('fail')) {
      throw new Refusal(502, ['The tutor could not edit this text', '导师未能修改这段文字']);
    }
    return c.json(wish.instruction.includes('nothing') ? {} : { edited_text: edited(c, wish) });
  });

  app.get('/api/documents/:id', (c) => c.json(answer(find(c))));

  app.put('/api/documents/:id', async (c) => {
    const { title, content } = await readBody(c, texts);
    const writing = find(c);
    // Null leaves the old value, while an empty string replaces it.
    writing.title = title ?? writing.title;
    writing.content = content ?? writing.content;
    writing.updated_at = Date.now() / 1000;
    return c.json(answer(writing));
  });

  app.delete('/api/documents/:id', (c) => {
    const own = writingsOf(c);
    // find throws for an unknown id before splice runs; an index of -1 would remove the last
    // document instead.
    own.splice(own.indexOf(find(c)), 1);
    return c.json({ deleted: true });
  });
}

/** One paragraph out of all, their first sentences, or each with a sentence more. */
function edited(c: Call, { text, action }: z.infer<typeof edit>): string {
  // Any run of line breaks parts two paragraphs. Of “It rained. We ran.”, shorten keeps “It
  // rained.”; a paragraph without an end mark stays whole.
  const paragraphs = text.split(/\n+/).filter(Boolean);
  if (action === 'rewrite') return paragraphs.join(inLanguage(c, [' ', '']));
  if (action === 'shorten')
    return paragraphs.map((one) => /^.*?[.!?。！？]/.exec(one)?.[0] ?? one).join('\n\n');
  const more = inLanguage(c, [' I still think of it today.', '直到今天，我还常常想起这一幕。']);
  return paragraphs.map((one) => one + more).join('\n\n');
}

/**
 * hoursAgo counts back from the moment the list is first made: 2.5 is 9,000 seconds before it.
 */
const sampleWritings = (c: Call): Writing[] =>
  samples.map(({ title, content, hoursAgo, status }, index) => ({
    id: String(index + 1),
    title: inLanguage(c, title),
    content: inLanguage(c, content),
    status,
    updated_at: Date.now() / 1000 - hoursAgo * 3600,
  }));

const samples: (Pick<Writing, 'status'> & { title: TextPair; content: TextPair; hoursAgo: number })[] = [
  {
    title: ['A walk by the river', '河边散步'],
    content: [
      'On Sunday we walked along the river. The sun was out.\n\nThe water was low, and my brother found a frog. He let it go again.',
      '星期天，我们沿着河边散步。阳光很好。\n\n水很浅，弟弟发现了一只青蛙。他又把它放了回去。',
    ],
    status: 'in_progress',
    hoursAgo: 2.5,
  },
  {
    title: ['', ''],
    content: ['', ''],
    status: 'in_progress',
    hoursAgo: 30,
  },
  {
    title: [
      'What I would tell my younger self about learning to swim',
      '关于学游泳这件事，我想对小时候的自己说的一些心里话',
    ],
    content: [
      'You will swallow some water. Everyone does. Hold the edge, breathe out, and try once more.\n\n'.repeat(
        14,
      ),
      '你会呛几口水，每个人都会。扶住池边，吐气，再试一次。\n\n'.repeat(40),
    ],
    status: 'done',
    hoursAgo: 24 * 12.5,
  },
];
