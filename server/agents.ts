import { z } from 'zod';

import type { Attachment, Frame } from './chat/sessions';
import { inLanguage, readBody, Refusal, type App, type Call } from './requests';
import type { World } from './world';

/** An AI companion that a person made. */
export interface Bot {
  partner_id: string;
  name: string;
  description: string;
  emoji: string;
  color: string;
  running: boolean;
  can_manage: boolean;
  last_chat_at: number | null;
  soul_origin: { type: string; id: string } | null;
  /** What it may draw on, by the keys of the things. */
  assets: { knowledge_bases: string[]; notebooks: string[]; skills: string[] };
  /** All that was said, the oldest first. */
  history: SavedMessage[];
}

interface SavedMessage {
  role: 'user' | 'assistant';
  content: string;
  /** Only answers have one. */
  id?: string;
  type?: string;
  events?: Frame[];
  attachments?: Attachment[];
}

interface Soul {
  id: string;
  name: string;
  content: string;
  is_system: boolean;
  lang?: string;
}

/** One that is running, without a personality. */
export const newBot = (partner_id: string, name: string, more: Partial<Bot> = {}): Bot => ({
  partner_id,
  name,
  description: '',
  emoji: '',
  color: '',
  running: true,
  can_manage: true,
  last_chat_at: null,
  soul_origin: null,
  assets: { knowledge_bases: [], notebooks: [], skills: [] },
  history: [],
  ...more,
});

/** A question and an answer in turn. Tests may ask for very long ones. */
export const talkOf = (texts: readonly string[]): SavedMessage[] =>
  texts.map((content, index) =>
    index % 2 ? { role: 'assistant', content, id: `m${index}` } : { role: 'user', content },
  );

/** By the person's id. */
export const sampleBots = (): Map<number, Bot[]> =>
  new Map([
    [
      1001,
      [
        newBot('newton', '物理老师 Newton', {
          description: 'Explains motion, light and forces with things you can try at home.',
          last_chat_at: Date.now() / 1000 - 3600,
          soul_origin: { type: 'library', id: 'patient-en' },
          history: talkOf([
            'Why does a ball come down again?',
            'The Earth pulls on it with $F = mg$, all the time, also on its way **up**.',
          ]),
        }),
        newBot('poet', '李白', {
          description: '陪你读诗、写诗，也聊聊诗人走过的地方。',
          running: false,
          last_chat_at: Date.now() / 1000 - 200_000,
        }),
      ],
    ],
  ]);

const assetList = z.array(z.string()).default([]);
const newAssets = z.object({ knowledge_bases: assetList, notebooks: assetList, skills: assetList });
const botShape = z.object({
  partner_id: z.string().regex(/^[a-z0-9-]+$/, 'An id has small letters, digits and dashes'),
  name: z.string().trim().min(1),
  description: z.string().optional(),
  language: z.enum(['zh', 'en']).optional(),
  soul: z.object({ source: z.literal('library'), id: z.string() }).optional(),
  assets: newAssets.optional(),
});
const soulShape = z.object({ id: z.string().min(1), name: z.string().trim().min(1), content: z.string() });
const soulChange = soulShape.omit({ id: true });

/** Finds an agent of the one who asks. */
export function findBot(c: Call, world: World): Bot {
  const found = world.bots
    .get(c.var.person.user_id)
    ?.find(({ partner_id }) => partner_id === c.req.param('id'));
  if (!found) throw new Refusal(404, ['This agent no longer exists', '该AI导师已不存在']);
  return found;
}

export function addAgents(app: App, world: World) {
  const path = '/api/partners';
  const souls = new Map<number, Soul[]>();

  const botsOf = ({ var: { person } }: Call): Bot[] => {
    const own = world.bots.get(person.user_id) ?? [];
    world.bots.set(person.user_id, own);
    return own;
  };
  const toJson = ({ history, assets, ...bot }: Bot) => ({ ...bot, bot_id: bot.partner_id });

  const ownSouls = ({ var: { person } }: Call) => souls.get(person.user_id) ?? [];
  const allSouls = (c: Call): Soul[] => [...systemSouls, ...ownSouls(c)];
  function findOwnSoul(c: Call): Soul {
    const found = ownSouls(c).find(({ id }) => id === c.req.param('id'));
    if (!found) throw new Refusal(404, ['This template no longer exists', '该人设模板已不存在']);
    return found;
  }
  const describe = (c: Call, { soul_origin, name }: Bot): string => {
    const soul = allSouls(c).find(({ id }) => id === soul_origin?.id);
    const about = soul?.content.replace(/^#.*\n+/, '').split('\n')[0];
    return about ?? inLanguage(c, [`${name} helps you learn.`, `${name}陪你学习。`]);
  };

  app.get(path, (c) => c.json({ partners: botsOf(c).map(toJson) }));

  app.get(`${path}/recent`, (c) =>
    c.json({
      partners: botsOf(c)
        .filter(({ last_chat_at }) => last_chat_at)
        .map(toJson),
    }),
  );

  app.post(path, async (c) => {
    const { description, soul, assets, partner_id, name } = await readBody(c, botShape);
    if (botsOf(c).some((bot) => bot.partner_id === partner_id)) {
      throw new Refusal(400, ['There is an agent with this id already', '该 ID 已被使用']);
    }
    const soul_origin = soul ? { type: soul.source, id: soul.id } : null;
    const bot = newBot(partner_id, name, { soul_origin, assets });
    bot.assets ??= newAssets.parse({});
    bot.description = description || describe(c, bot);
    botsOf(c).push(bot);
    return c.json(toJson(bot));
  });

  app.get(`${path}/souls`, (c) => c.json({ souls: allSouls(c) }));

  app.post(`${path}/souls`, async (c) => {
    const soul = await readBody(c, soulShape);
    if (allSouls(c).some(({ id }) => id === soul.id)) {
      throw new Refusal(400, ['There is a template with this id already', '该模板 ID 已被使用']);
    }
    souls.set(c.var.person.user_id, [...ownSouls(c), { ...soul, is_system: false }]);
    return c.json({ ok: true });
  });

  app.get(`${path}/souls/:id`, (c) => {
    const soul = allSouls(c).find(({ id }) => id === c.req.param('id'));
    return c.json(soul ?? findOwnSoul(c));
  });

  app.put(`${path}/souls/:id`, async (c) => {
    Object.assign(findOwnSoul(c), await readBody(c, soulChange));
    return c.json({ ok: true });
  });

  app.delete(`${path}/souls/:id`, (c) => {
    const gone = findOwnSoul(c);
    souls.set(
      c.var.person.user_id,
      ownSouls(c).filter((soul) => soul !== gone),
    );
    return c.json({ ok: true });
  });

  app.get(`${path}/:id`, (c) => c.json(toJson(findBot(c, world))));

  app.patch(`${path}/:id`, async (c) => {
    const changes = await readBody(c, z.looseObject({ name: z.string().min(1).optional() }));
    return c.json(toJson(Object.assign(findBot(c, world), changes)));
  });

  app.delete(`${path}/:id`, (c) => {
    const gone = findBot(c, world);
    world.bots.set(
      c.var.person.user_id,
      botsOf(c).filter((bot) => bot !== gone),
    );
    return c.body(null, 204);
  });

  for (const [action, running] of [
    ['start', true],
    ['stop', false],
  ] as const) {
    app.post(`${path}/:id/${action}`, (c) => {
      findBot(c, world).running = running;
      return c.json({ ok: true });
    });
  }

  app.post(`${path}/:id/regenerate-description`, (c) => {
    const bot = findBot(c, world);
    bot.description = describe(c, bot);
    return c.json({ description: bot.description });
  });

  app.put(`${path}/:id/soul`, async (c) => {
    const shape = z.object({ content: z.string().min(1), soul_id: z.string().nullable() });
    const { soul_id } = await readBody(c, shape);
    findBot(c, world).soul_origin = soul_id ? { type: 'library', id: soul_id } : null;
    return c.json({ ok: true });
  });

  app.get(`${path}/:id/assets`, (c) => {
    const { knowledge_bases, notebooks, skills } = findBot(c, world).assets;
    return c.json({ knowledge_bases, skills, notebooks: notebooks.map((id) => ({ id })) });
  });

  app.post(`${path}/:id/assets`, async (c) => {
    const { assets } = findBot(c, world);
    const added = await readBody(c, newAssets);
    for (const kind of ['knowledge_bases', 'notebooks'] as const) {
      assets[kind] = [...new Set([...assets[kind], ...added[kind]])];
    }
    return c.json({ ok: true });
  });

  app.delete(`${path}/:id/assets/:kind/:key`, (c) => {
    const { assets } = findBot(c, world);
    const kind = c.req.param('kind') === 'notebook' ? 'notebooks' : 'knowledge_bases';
    assets[kind] = assets[kind].filter((key) => key !== c.req.param('key'));
    return c.body(null, 204);
  });

  app.get('/api/skills/list', (c) =>
    c.json({ skills: [{ name: 'calculator', description: '', tags: ['math'] }, { name: 'web-search' }] }),
  );
}

const system = (id: string, lang: string, name: string, content: string): Soul => ({
  id,
  lang,
  name,
  content,
  is_system: true,
});

const systemSouls: readonly Soul[] = [
  system(
    'patient-en',
    'en',
    'Patient teacher',
    '# Patient teacher\n\nExplains one step at a time and asks whether it is clear.\n\n- Begins with an everyday example\n- Never gives the answer away at once',
  ),
  system(
    'socrates-en',
    'en',
    'Socrates',
    '# Socrates\n\nAnswers questions with questions, until you find out by yourself.',
  ),
  system(
    'patient-zh',
    'zh',
    '耐心老师',
    '# 耐心老师\n\n一步一步讲解，随时确认你是否听懂。\n\n- 从生活中的例子讲起\n- 不会直接给出答案',
  ),
  system('socrates-zh', 'zh', '苏格拉底', '# 苏格拉底\n\n用问题回答问题，引导你自己找到答案。'),
];
