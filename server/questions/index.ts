/*
 * Keeps each person's notebook of questions and serves it over HTTP: filtered lists, lookup,
 * saving, marking, deleting and grouping into sets. The routes reach the bank through
 * `questionBankOf`, which picks it by the signed-in person's id, so an id in a request is sought
 * in that person's bank alone. The bank is filled on its first opening and changed in place from
 * then on. An id that is not found ends in a Refusal, and entries go out through `questionAnswer`,
 * which swaps set ids for the sets themselves. Practice keeps its schedules by entry object, so an
 * edit must change the entry, not replace it.
 */
import { z } from 'zod';

import { makeChat } from '../chat/sessions';
import { beginsWithNothing } from '../people';
import { inLanguage, readBody, Refusal, type App, type Call, type TextPair } from '../requests';
import type { World } from '../world';
import { sampleQuestions } from './samples';

export interface QuestionEntry {
  id: number;
  question: string;
  options: Record<string, string>;
  correct_answer: string;
  user_answer: string;
  is_correct: boolean;
  explanation: string;
  difficulty: string;
  question_type: string;
  source: string;
  score_trend: string;
  resolved: boolean;
  bookmarked: boolean;
  session_id: string;
  session_title: string;
  turn_id: string;
  /** Tells a question from the others of its chat, exam or paper. */
  question_id: string;
  /**
   * Together with question_id this is the key by which an upsert recognises a question it already
   * holds.
   */
  origin_ref: string;
  material_id: string;
  material_title: string;
  result: string;
  mastery_path_id: string;
  /**
   * Unix seconds, with a fraction. Practice counts the first due time from here.
   */
  created_at: number;
  ai_judgment: string;
  category_ids: number[];
}

export interface QuestionBank {
  entries: QuestionEntry[];
  categories: { id: number; name: string }[];
  /**
   * The last id given out, shared by questions and sets. It only rises, so the id of something
   * deleted is not given to a later question or set.
   */
  lastId: number;
}

/** The notebook of the person who asks. */
export const questionBankOf = (c: Call, world: World) =>
  openQuestionBank(world, c.var.person.user_id, (pair) => inLanguage(c, pair));

/** At first it holds a few questions in the person's language. */
export function openQuestionBank(
  world: World,
  user_id: number,
  read: (pair: TextPair) => string,
): QuestionBank {
  let bank = world.questionBanks.get(user_id);
  if (!bank) {
    bank = { entries: [], categories: [], lastId: 0 };
    // Stored before it is filled, so a newcomer's empty bank is found again next time. Samples
    // therefore go in once, in the language of that first call.
    world.questionBanks.set(user_id, bank);
    if (beginsWithNothing(user_id)) return bank;
    const samples = sampleQuestions(read);
    // Samples are listed newest first and addQuestion puts each in front, so walking them from the
    // end keeps their order. With 8 samples, index 0 is the oldest, 8 * 50,000 = 400,000 seconds
    // back, and index 7 the newest, 50,000 seconds back.
    for (const [index, sample] of samples.toReversed().entries()) {
      const created_at = Date.now() / 1000 - (samples.length - index) * 50_000;
      const entry = addQuestion(bank, { created_at, ...sample });
      const { session_title: title, question, explanation } = entry;
      if (title)
        entry.session_id = makeChat(world, user_id, title, [question, explanation], created_at).session_id;
    }
    const [first, second] = bank.entries;
    addCategory(bank, read(['Before the exam', '考前必看']));
    // lastId is still the id addCategory has just drawn, 9 after 8 samples. Adding a question
    // between these two lines would make it point at that question instead of the set.
    for (const entry of [first, second]) entry?.category_ids.push(bank.lastId);
  }
  return bank;
}

/** For every feature that lets questions into the notebook. */
export function addQuestion(bank: QuestionBank, entry: Partial<QuestionEntry>): QuestionEntry {
  // Order matters here: the caller's fields override the defaults, and the id comes last so that
  // no caller can choose it. The empty options and category_ids are new on each call, so entries
  // do not share them.
  const added: QuestionEntry = {
    question: '',
    options: {},
    correct_answer: '',
    user_answer: '',
    is_correct: false,
    explanation: '',
    difficulty: 'medium',
    question_type: '',
    source: 'quiz',
    score_trend: 'new',
    resolved: false,
    bookmarked: false,
    session_id: '',
    session_title: '',
    turn_id: '',
    question_id: '',
    origin_ref: '',
    material_id: '',
    material_title: '',
    result: '',
    mastery_path_id: '',
    created_at: Date.now() / 1000,
    ai_judgment: '',
    category_ids: [],
    ...entry,
    id: (bank.lastId += 1),
  };
  // In front, because the list route takes the bank's order as newest first.
  bank.entries.unshift(added);
  return added;
}

export function findQuestion({ entries }: QuestionBank, id: string | number | undefined): QuestionEntry {
  // Ids come as text from paths and as numbers from bodies. A missing or non-numeric one becomes
  // NaN, which equals nothing, and so gets the same 404 as a deleted question.
  const found = entries.find((entry) => entry.id === Number(id));
  if (!found) throw new Refusal(404, ['This question is no longer in your notebook', '该题目已不在题目本中']);
  return found;
}

/** A question as the app gets it. */
export const questionAnswer = ({ categories }: QuestionBank, { category_ids, ...entry }: QuestionEntry) => ({
  ...entry,
  categories: categories.filter(({ id }) => category_ids.includes(id)),
  practice: { is_mistake: entry.is_correct ? 0 : 1 },
});

function addCategory(bank: QuestionBank, name: string) {
  const category = { id: (bank.lastId += 1), name };
  bank.categories.push(category);
  return category;
}

const examEntry = z.object({
  origin_ref: z.string().min(1),
  question_id: z.string().min(1),
  question: z.string().min(1),
  question_type: z.string(),
  options: z.record(z.string(), z.string()),
  correct_answer: z.string(),
  explanation: z.string(),
  user_answer: z.string(),
  is_correct: z.boolean(),
  result: z.string(),
  material_title: z.string(),
  source: z.string(),
});
const marks = z.object({ bookmarked: z.boolean(), resolved: z.boolean() }).partial();
const categoryName = z.object({ name: z.string().trim().min(1) });
const bulkLink = z.object({ entry_ids: z.array(z.int()), category_id: z.int(), link: z.boolean() });

/** Filters that name a field of the entry and the value it must have. */
const fieldFilters = [
  'bookmarked',
  'is_correct',
  'resolved',
  'source',
  'material_id',
  'result',
  'mastery_path_id',
  'score_trend',
] as const;

/**
 * All given filters must hold, and an absent or empty one is passed over. Fields are compared as
 * text because query values are text: `is_correct=false` matches String(false), while leaving it
 * out keeps right and wrong answers alike.
 */
function matches(entry: QuestionEntry, query: Record<string, string>): boolean {
  const { category_id, uncategorized, mistakes_only, search } = query;
  return (
    fieldFilters.every((field) => !query[field] || String(entry[field]) === query[field]) &&
    (!category_id || entry.category_ids.includes(Number(category_id))) &&
    (uncategorized !== 'true' || entry.category_ids.length === 0) &&
    (mistakes_only !== 'true' || !entry.is_correct) &&
    (!search || entry.question.toLowerCase().includes(search.toLowerCase()))
  );
}

export function addQuestions(app: App, world: World) {
  const path = '/api/question-notebook';

  const bankOf = (c: Call) => questionBankOf(c, world);

  const findEntry = (c: Call, id: string | number | undefined) => findQuestion(bankOf(c), id);

  function findCategory(c: Call, id: string | number | undefined) {
    const found = bankOf(c).categories.find((category) => category.id === Number(id));
    if (!found) throw new Refusal(404, ['This set no longer exists', '该题集已不存在']);
    return found;
  }

  // Puts questions into a set or takes them out. The set and all the entries are looked up before
  // the first change, so one unknown id refuses the whole request and leaves nothing half linked.
  function link(c: Call, entryIds: (string | number | undefined)[], categoryId: number, linked: boolean) {
    const { id } = findCategory(c, categoryId);
    for (const entry of entryIds.map((entryId) => findEntry(c, entryId))) {
      // Removing the id first keeps it from appearing twice: linking 9 to [9, 4] gives [4, 9].
      // Unlinking a question that was not in the set changes nothing.
      const others = entry.category_ids.filter((other) => other !== id);
      entry.category_ids = linked ? [...others, id] : others;
    }
  }

  const answerOf = (c: Call, entry: QuestionEntry) => questionAnswer(bankOf(c), entry);

  // Names must match exactly, capitals included, to count as the same. The body schema has already
  // trimmed the spaces around a new name.
  function checkName(c: Call, name: string) {
    if (bankOf(c).categories.some((category) => category.name === name)) {
      throw new Refusal(409, ['You already have a set of this name', '已有同名题集']);
    }
  }

  app.get(`${path}/entries`, (c) => {
    const query = c.req.query();
    const found = bankOf(c).entries.filter((entry) => matches(entry, query));
    // filter has returned a new array, so reversing it leaves the bank's own order alone.
    if (query.sort === 'oldest') found.reverse();
    const offset = Number(query.offset ?? 0);
    const page = found.slice(offset, offset + Number(query.limit ?? 50));
    // The total counts every match, not just this page, so the app can tell whether more follow.
    return c.json({ items: page.map((entry) => answerOf(c, entry)), total: found.length });
  });

  app.get(`${path}/entries/lookup/by-question`, (c) => {
    const { session_id, question_id, turn_id, missing_ok } = c.req.query();
    const found = bankOf(c).entries.find(
      (entry) =>
        entry.session_id === session_id &&
        entry.question_id === question_id &&
        (!turn_id || entry.turn_id === turn_id),
    );
    if (found) return c.json(answerOf(c, found));
    // With missing_ok an absent question is an ordinary answer, empty with status 204, rather than
    // a refusal.
    if (missing_ok === 'true') return c.body(null, 204);
    throw new Refusal(404, ['This question is not in your notebook', '题目本中没有这道题']);
  });

  app.post(`${path}/entries/upsert`, async (c) => {
    const sent = await readBody(c, examEntry);
    const bank = bankOf(c);
    const known = bank.entries.find(
      (entry) => entry.origin_ref === sent.origin_ref && entry.question_id === sent.question_id,
    );
    // A known question takes the new exam fields but keeps its id, place, creation time, marks and
    // sets, which the schema does not name. It also stays the same object, so its practice
    // schedule survives.
    const entry = known ? Object.assign(known, sent) : addQuestion(bank, sent);
    return c.json(answerOf(c, entry));
  });

  app.patch(`${path}/entries/:id`, async (c) => {
    const entry = findEntry(c, c.req.param('id'));
    Object.assign(entry, await readBody(c, marks));
    return c.json(answerOf(c, entry));
  });

  app.delete(`${path}/entries/:id`, (c) => {
    const gone = findEntry(c, c.req.param('id'));
    const bank = bankOf(c);
    bank.entries = bank.entries.filter((entry) => entry !== gone);
    return c.body(null, 204);
  });

  app.post(`${path}/entries/categories/bulk`, async (c) => {
    const { entry_ids, category_id, link: linked } = await readBody(c, bulkLink);
    link(c, entry_ids, category_id, linked);
    return c.json({ ok: true });
  });

  app.post(`${path}/entries/:id/categories`, async (c) => {
    const { category_id } = await readBody(c, z.object({ category_id: z.int() }));
    link(c, [c.req.param('id')], category_id, true);
    return c.json({ ok: true });
  });

  app.delete(`${path}/entries/:id/categories/:category`, (c) => {
    link(c, [c.req.param('id')], Number(c.req.param('category')), false);
    return c.body(null, 204);
  });

  // Counts go through the same filters as the list, so the numbers agree with what the list shows.
  // An untouched sample notebook gives 8 in total, 6 wrong, 5 unresolved, 2 bookmarked and 6
  // uncategorized.
  app.get(`${path}/stats`, (c) => {
    const { entries } = bankOf(c);
    const count = (query: Record<string, string>) => entries.filter((entry) => matches(entry, query)).length;
    return c.json({
      total: entries.length,
      wrong: count({ is_correct: 'false' }),
      unresolved: count({ is_correct: 'false', resolved: 'false' }),
      bookmarked: count({ bookmarked: 'true' }),
      uncategorized: count({ uncategorized: 'true' }),
    });
  });

  app.get(`${path}/materials`, (c) => {
    // The map leaves one title for each material; where titles differ, the entry furthest down the
    // list wins. Entries without a material share the empty id, which is dropped below.
    const titles = new Map(
      bankOf(c).entries.map(({ material_id, material_title }) => [material_id, material_title]),
    );
    titles.delete('');
    return c.json([...titles].map(([material_id, material_title]) => ({ material_id, material_title })));
  });

  app.get(`${path}/categories`, (c) => {
    const { categories, entries } = bankOf(c);
    return c.json(
      categories.map((category) => ({
        ...category,
        entry_count: entries.filter((entry) => entry.category_ids.includes(category.id)).length,
      })),
    );
  });

  app.post(`${path}/categories`, async (c) => {
    const { name } = await readBody(c, categoryName);
    checkName(c, name);
    return c.json({ ...addCategory(bankOf(c), name), entry_count: 0 });
  });

  app.patch(`${path}/categories/:id`, async (c) => {
    const category = findCategory(c, c.req.param('id'));
    const { name } = await readBody(c, categoryName);
    // Saving a set under its present name must pass, though checkName would find the set itself
    // and refuse.
    if (name !== category.name) checkName(c, name);
    category.name = name;
    return c.json({ ok: true });
  });

  app.delete(`${path}/categories/:id`, (c) => {
    const gone = findCategory(c, c.req.param('id'));
    const bank = bankOf(c);
    bank.categories = bank.categories.filter((category) => category !== gone);
    // Without this the entries would keep the id of a vanished set, and the uncategorized filter
    // would miss them.
    for (const entry of bank.entries) entry.category_ids = entry.category_ids.filter((id) => id !== gone.id);
    return c.body(null, 204);
  });
}
