import { z } from 'zod';

import { inLanguage, nowSeconds, readBody, Refusal, type App, type Call } from '../requests';
import { hum } from '../voice';
import { addGrammar } from './grammar';
import {
  expose,
  grade,
  isStable,
  newLearner,
  planQuiz,
  sampleLearner,
  statsOf,
  type Learner,
} from './learner';
import { questionFor } from './questions';
import { addSpeaking } from './speaking';
import { allWords, banks, type Bank, type Word } from './words';

const path = '/api/english';
const retryLimit = 3;

const newAnswer = z.object({
  word_id: z.int(),
  kind: z.enum(['first_test', 'review', 'consolidate', 'quiz', 'instant']),
  round: z.int().nullable(),
  question_type: z.string(),
  correct: z.boolean(),
  latency_ms: z.number().min(0),
  hinted: z.boolean(),
});

const newRead = z.object({
  audio_b64: z.base64().min(1),
  format: z.string().min(1),
  word_id: z.int(),
  stage: z.enum(['learning', 'quiz', 'review']),
  duration_s: z.number().min(0.3).max(10),
  assisted: z.boolean(),
});

export function addEnglish(app: App) {
  const learners = new Map<number, Learner>();
  const grammarStats = addGrammar(app);
  addSpeaking(app);

  function learnerOf(c: Call): Learner {
    const { user_id } = c.var.person;
    const learner = learners.get(user_id) ?? (user_id === 1001 ? sampleLearner() : newLearner());
    learners.set(user_id, learner);
    return learner;
  }

  app.get(`${path}/wordbanks`, (c) => {
    const { intervals } = learnerOf(c);
    return c.json({
      banks: banks.map(({ words, title, grp, ...bank }) => {
        const known = words.map(({ word_id }) => intervals.get(word_id)).filter((days) => days !== undefined);
        return {
          ...bank,
          title: inLanguage(c, title),
          grp: grp && inLanguage(c, grp),
          word_count: words.length,
          ...(known.length > 0 && { learned: known.length, mastered: known.filter(isStable).length }),
        };
      }),
    });
  });

  app.get(`${path}/queue`, (c) => {
    const { words } = findBank(Number(c.req.query('bank_id')));
    const { due, intervals } = learnerOf(c);
    const fresh = words.filter(({ word_id }) => !intervals.has(word_id));
    const newWords = fresh.map(({ word_id }) => ({
      kind: 'new_word',
      word_id,
      due_at: nowSeconds(),
      round_no: null,
    }));
    const known = due.filter(({ word_id }) => words.some((word) => word.word_id === word_id));
    return c.json({ items: [...known, ...newWords] });
  });

  const newQuiz = z.object({ bank_id: z.int(), count: z.int().positive() });
  app.post(`${path}/quiz/start`, async (c) => {
    const { bank_id, count } = await readBody(c, newQuiz);
    const words = findBank(bank_id).words.slice(0, count);
    return c.json({
      plan: planQuiz(
        learnerOf(c),
        words.map(({ word_id }) => word_id),
      ),
    });
  });

  app.get(`${path}/word/:id/card`, (c) => c.json({ word: findWord(c.req.param('id')) }));

  app.get(`${path}/word/:id/question`, (c) =>
    c.json(
      questionFor(findWord(c.req.param('id')), c.req.query('kind') ?? '', Number(c.req.query('seq') ?? 0)),
    ),
  );

  const newExposure = z.object({ word_id: z.int(), bank_id: z.int() });
  app.post(`${path}/exposure`, async (c) => {
    const { word_id } = await readBody(c, newExposure);
    expose(learnerOf(c), findWord(word_id).word_id);
    return c.json({ ok: true });
  });

  app.post(`${path}/answer`, async (c) => c.json(grade(learnerOf(c), await readBody(c, newAnswer))));

  app.get(`${path}/word-audio`, (c) => {
    const { word = '', accent = 'us' } = c.req.query();
    return c.json({ status: 'ready', url: `${path}/sounds/${accent}/${encodeURIComponent(word)}.wav` });
  });
  app.get(`${path}/sounds/:accent/:file`, (c) =>
    c.body(hum(c.req.param('file').replace('.wav', '')), 200, { 'Content-Type': 'audio/wav' }),
  );

  const newReport = z.object({ target_kind: z.literal('word'), target_ref: z.string(), note: z.string() });
  app.post(`${path}/reports`, async (c) => {
    const { target_ref } = await readBody(c, newReport);
    findWord(target_ref);
    return c.json({ ok: true });
  });

  app.get(`${path}/stats`, (c) =>
    c.json({
      ...statsOf(learnerOf(c), Number(c.req.query('utc_offset_s'))),
      grammar: grammarStats(c.var.person.user_id),
    }),
  );

  app.get(`${path}/speaking/read-gate`, (c) =>
    c.json({ pending_count: learnerOf(c).pending.size, retry_limit: retryLimit, review_enabled: true }),
  );

  // Who holds the button for a second is understood.
  app.post(`${path}/speaking/word-read`, async (c) => {
    const { word_id, duration_s, assisted } = await readBody(c, newRead);
    const { attempts, pending } = learnerOf(c);
    const tries = (attempts.get(word_id) ?? 0) + 1;
    const passed = duration_s >= 1;
    attempts.set(word_id, passed ? 0 : tries);
    if (passed) pending.delete(word_id);
    const tip = inLanguage(c, ['Stress the first syllable a little more', '第一个音节可以读得更重一些']);
    const heard = {
      heard_ok: passed,
      heard: passed ? findWord(word_id).word : '',
      tip: passed && assisted ? tip : null,
    };
    return c.json({ ...heard, score: passed ? 91 : 38, passed, attempts: tries });
  });

  const skipped = z.object({ word_id: z.int() });
  app.post(`${path}/speaking/word-read/skip`, async (c) => {
    const { word_id } = await readBody(c, skipped);
    learnerOf(c).pending.add(word_id);
    return c.json({ ok: true });
  });

  app.get(`${path}/speaking/pending-words`, (c) =>
    c.json({ words: [...learnerOf(c).pending].map(findWord) }),
  );
}

function findBank(id: number): Bank {
  const bank = banks.find((each) => each.id === id);
  if (!bank) throw new Refusal(404, ['This word list no longer exists', '该词库已不存在']);
  return bank;
}

function findWord(id: number | string): Word {
  const word = allWords.find(({ word_id }) => String(word_id) === String(id));
  if (!word) throw new Refusal(404, ['This word no longer exists', '该单词已不存在']);
  return word;
}
