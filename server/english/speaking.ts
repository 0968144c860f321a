import { z } from 'zod';

import { inLanguage, nowSeconds, readBody, Refusal, type App, type Call } from '../requests';
import { hum } from '../voice';
import { addCalls, type PastCall } from './calls';
import { findSentences, scenes } from './scenes';

const path = '/api/english';
const week = 7 * 86_400;

const newRun = z.object({
  card_id: z.int().nullable(),
  scene_id: z.string(),
  shelf: z.string(),
  band: z.string(),
  sentences_n: z.int().positive(),
  avg_pron: z.int().nullable(),
  avg_acc: z.int(),
  drill: z.boolean(),
});

const newRead = z.object({
  audio_b64: z.base64().min(1),
  format: z.string().min(1),
  target_text: z.string().min(1),
  duration_s: z.number().min(0.3),
  word_ids: z.array(z.int()),
  card_id: z.int().optional(),
});

interface Speaker {
  calls: PastCall[];
  runs: (z.infer<typeof newRun> & { id: number; completed_at: number })[];
  /** Scores of single words by the sound that they practise. */
  words: number;
}

/** Scenes to talk about, sentences to read along, and how both went. */
export function addSpeaking(app: App) {
  const speakers = new Map<number, Speaker>();
  const speakerOf = ({ user_id }: { user_id: number }) => {
    const known =
      speakers.get(user_id) ?? (user_id === 1001 ? sampleSpeaker() : { calls: [], runs: [], words: 0 });
    speakers.set(user_id, known);
    return known;
  };

  addCalls(app, (person, call) => void speakerOf(person).calls.unshift(call));

  app.get(`${path}/scene-cards`, (c) => {
    const { kind, level, shadow, band } = c.req.query();
    const found = scenes.filter(
      (scene) =>
        scene.kind === kind &&
        (!level || scene.level === level) &&
        Boolean(scene.band) === (shadow === '1') &&
        (!band || scene.band === band),
    );
    return c.json({ cards: found });
  });

  app.get(`${path}/scene-cards/groups`, (c) => {
    const count = (kind: string) => {
      const groups: Record<string, { count: number; samples: string[] }> = {};
      for (const scene of scenes.filter((each) => each.kind === kind && !each.band)) {
        const group = (groups[scene.level] ??= { count: 0, samples: [] });
        group.count += 1;
        group.samples.push(scene.title);
      }
      return groups;
    };
    return c.json({ groups: { scene: count('scene'), exam: count('exam') } });
  });

  const newDrill = z.object({ level: z.string(), focus: z.string(), size: z.int().positive() });
  app.post(`${path}/scene-cards/drill`, async (c) => {
    const { level, focus, size } = await readBody(c, newDrill);
    return c.json({ sentences: findSentences(level, focus, size) });
  });

  app.get(`${path}/scene-cards/:id`, (c) => {
    const card = scenes.find(({ id }) => String(id) === c.req.param('id'));
    if (!card) throw new Refusal(404, ['This scene no longer exists', '该场景已不存在']);
    return c.json({ card });
  });

  const newSentence = z.object({ text: z.string().min(1) });
  app.post(`${path}/sentence-audio`, async (c) => {
    const { text } = await readBody(c, newSentence);
    return c.json({ status: 'ready', audio_b64: Buffer.from(hum(text)).toString('base64') });
  });

  // Who reads for a second is understood, but for the longest word.
  app.post(`${path}/speaking/shadow`, async (c) => {
    const { target_text, duration_s } = await readBody(c, newRead);
    const words = target_text.replace(/[.,?!]/g, '').split(' ');
    const longest = words.reduce((one, other) => (other.length > one.length ? other : one));
    const isHeard = duration_s >= 1;
    speakerOf(c.var.person).words += isHeard ? words.length : 0;
    const tip = inLanguage(c, ['Let your breath flow a little longer', '气流再延长一点']);
    return c.json({
      accuracy: isHeard ? (words.length - 1) / words.length : 0,
      pronunciation: isHeard && {
        overall: 88,
        words: words.map((word, index) => ({
          word: word.toLowerCase(),
          score: index === 0 ? 72 : 93,
          tip: index === 0 ? tip : undefined,
        })),
        comment: inLanguage(c, ['Clear and calm.', '清楚、从容。']),
      },
      diff: words.map((word) =>
        !isHeard
          ? { word, state: 'missing' }
          : word === longest
            ? { word, state: 'replaced', heard: 'um' }
            : { word, state: 'ok' },
      ),
      transcript: isHeard ? words.map((word) => (word === longest ? 'um' : word)).join(' ') : '',
    });
  });

  app.post(`${path}/speaking/shadow-runs`, async (c) => {
    const { runs } = speakerOf(c.var.person);
    runs.unshift({ ...(await readBody(c, newRun)), id: runs.length + 1, completed_at: nowSeconds() });
    return c.json({ ok: true });
  });

  app.get(`${path}/speaking/shadow-runs`, (c) => {
    const { runs } = speakerOf(c.var.person);
    const recent = runs.filter(({ completed_at }) => completed_at > nowSeconds() - week);
    return c.json({
      ...pageOf(c, runs),
      summary: {
        week_n: recent.length,
        week_avg_pron: average(recent.map(({ avg_pron }) => avg_pron)),
        all_n: runs.length,
        all_sentences: runs.reduce((sum, { sentences_n }) => sum + sentences_n, 0),
      },
    });
  });

  app.get(`${path}/speaking/voice-profile`, (c) => {
    const { words } = speakerOf(c.var.person);
    const classes =
      words < 30
        ? []
        : [
            ['th', 54],
            ['v', 71],
            ['sh', 92],
          ];
    return c.json({
      total_word_samples: words,
      unlocked: words >= 30,
      classes: classes.map(([name, avg]) => ({ class: name, avg, samples: Math.round(words / 3) })),
    });
  });

  app.get(`${path}/speaking/sessions`, (c) => {
    const { calls } = speakerOf(c.var.person);
    const recent = calls.filter(({ started_at }) => started_at > nowSeconds() - week);
    const length = (all: PastCall[]) => all.reduce((sum, { seconds }) => sum + seconds, 0);
    return c.json({
      ...pageOf(c, calls),
      summary: {
        week_n: recent.length,
        week_sec: length(recent),
        week_avg: average(recent.map(({ display_total }) => display_total)),
        all_n: calls.length,
        all_sec: length(calls),
      },
    });
  });

  function findCall(c: Call) {
    const call = speakerOf(c.var.person).calls.find(({ id }) => String(id) === c.req.param('id'));
    if (!call) throw new Refusal(404, ['This call no longer exists', '该通话已不存在']);
    return call;
  }

  app.get(`${path}/speaking/sessions/:id`, (c) => c.json(findCall(c)));

  app.post(`${path}/speaking/sessions/:id/review`, (c) => {
    const call = findCall(c);
    call.display_total ??= 77;
    return c.json({ review: { display_total: call.display_total, ...reviewIn(c) } });
  });
}

function reviewIn(c: Call) {
  const say = (en: string, zh: string) => inLanguage(c, [en, zh]);
  return {
    dims: { grammar_accuracy: 72, vocabulary_range: 64, intelligibility: 88, fluency: 82 },
    encouragement: say(
      'You kept talking when a word was missing. Well done!',
      '遇到不会的词也坚持说了下去，很棒！',
    ),
    better_versions: [{ quote: 'I want a tea.', better: "I'd like a cup of tea, please." }],
    corrections: [
      {
        kind: 'grammar',
        fixed_in_session: true,
        quote: 'He go to school by bus.',
        fix: 'He goes to school by bus.',
        note: say('After he, she and it, the verb takes an -s.', '主语是第三人称单数时，动词加 -s。'),
      },
      { kind: 'word', fixed_in_session: false, quote: 'I very like it.', fix: 'I like it very much.' },
      { kind: 'pronunciation', quote: 'sree', fix: 'three' },
    ],
  };
}

function pageOf<Item>(c: Call, all: Item[]) {
  const offset = Number(c.req.query('offset') ?? 0);
  return { items: all.slice(offset, offset + Number(c.req.query('limit') ?? 20)), total: all.length };
}

function average(scores: (number | null)[]): number | null {
  const known = scores.filter((score) => score !== null);
  return known.length === 0 ? null : Math.round(known.reduce((sum, score) => sum + score, 0) / known.length);
}

/** Someone who has practised for some weeks. */
function sampleSpeaker(): Speaker {
  const ago = (index: number) => nowSeconds() - (index + 1) * 86_400;
  const titles = ['At the café·B1', '', 'University life', 'Joining a club·B1'];
  return {
    calls: Array.from({ length: 34 }, (_, index) => ({
      id: 500 - index,
      card_title: titles[index % 4] ?? '',
      mode: index % 4 === 2 ? 'exam' : 'live',
      started_at: ago(index),
      seconds: 45 + index * 37,
      display_total: index % 5 === 1 ? null : 55 + ((index * 9) % 40),
      reuse: [
        { word: 'journey', ok: true },
        { word: 'receive', ok: false },
      ],
    })),
    runs: Array.from({ length: 8 }, (_, index) => ({
      id: 8 - index,
      card_id: null,
      scene_id: index === 1 ? 'drill_th' : `senior_intro_0${80 + index}`,
      shelf: 'senior',
      band: 'intro',
      sentences_n: 3,
      avg_pron: index === 2 ? null : 62 + index * 4,
      avg_acc: 90,
      drill: index === 1,
      completed_at: ago(index),
    })),
    words: 45,
  };
}
