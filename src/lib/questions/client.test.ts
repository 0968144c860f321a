/*
 * Runs the notebook's client against a sandboxed server and looks at both sides: the address that
 * was asked for and the value that came back. The sandbox keeps what is written, so the longer
 * tests build on their own earlier steps and depend on their order. Faults set on it stand for
 * failures and empty answers.
 */
import { phoneForEachTest } from '../../../server/phone';
import {
  addEntryToCategory,
  bulkLinkEntriesToCategory,
  createCategory,
  deleteCategory,
  deleteNotebookEntry,
  getQuestionBankStats,
  listCategories,
  listQuestionBankMaterials,
  listQuestionEntries,
  lookupNotebookEntry,
  removeEntryFromCategory,
  renameCategory,
  updateNotebookEntry,
  upsertExamWrongEntry,
} from './client';

const phone = phoneForEachTest('13800000001');

/**
 * The pattern is greedy and cuts everything up to and including `question-notebook`, so the tests
 * compare only the rest of the path and the query.
 */
const asked = () => String(phone.fetch.mock.lastCall?.[0]).replace(/^.*question-notebook/, '');

test('a filter sends what it holds, in a fixed order', async () => {
  await listQuestionEntries({ uncategorized: false, mistakes_only: false, search: '' });
  expect(asked()).toBe('/entries');
  // False and 0 have to get through here, and the order is that of the client's query, not of this
  // object.
  await listQuestionEntries({ offset: 0, limit: 60, sort: 'recent', resolved: false, is_correct: false });
  expect(asked()).toBe('/entries?is_correct=false&resolved=false&sort=recent&limit=60&offset=0');
  await listQuestionEntries({ search: 'x & y', bookmarked: false, uncategorized: true });
  expect(asked()).toBe('/entries?uncategorized=true&bookmarked=false&search=x%20%26%20y');
});

test('marks, sets and counts of the notebook go together', async () => {
  const { items, total } = await listQuestionEntries();
  const [first, second] = items;
  // Narrows both to real entries for the steps below, which need two different questions.
  if (!first || !second) throw new Error('No questions');
  const before = await getQuestionBankStats();
  expect(before).toMatchObject({ total, bookmarked: 2 });

  await updateNotebookEntry(first.id, { bookmarked: !first.bookmarked });
  // From 2 to 1: the first question starts out bookmarked, so the toggle takes the mark away.
  expect((await getQuestionBankStats()).bookmarked).toBe(1);

  const { id } = await createCategory('Geometry');
  await addEntryToCategory(first.id, id);
  // The first question is already in the set. Filing it again must neither fail nor leave a second
  // link, or the removal below would not get rid of it.
  await bulkLinkEntriesToCategory([first.id, second.id], id);
  await removeEntryFromCategory(first.id, id);
  await renameCategory(id, 'Shapes');
  const { items: filed } = await listQuestionEntries({ category_id: id });
  expect(filed.map((entry) => entry.id)).toEqual([second.id]);
  expect(filed[0]?.categories).toContainEqual(expect.objectContaining({ id, name: 'Shapes' }));
  expect(await listCategories()).toContainEqual({ id, name: 'Shapes', entry_count: 1 });

  await deleteCategory(id);
  await deleteNotebookEntry(second.id);
  // One less, for the deleted question; deleting the set took none of its questions along.
  expect((await listQuestionEntries()).total).toBe(total - 1);
  expect(await listQuestionBankMaterials()).toMatchObject([{ material_id: 'mat-physics-8' }]);
});

test('an exam question with the least that is known is kept once', async () => {
  const entry = { origin_ref: 'exam:7', question_id: 'q1', question: '1 + 1 = ?', is_correct: false };
  await upsertExamWrongEntry(entry);
  await upsertExamWrongEntry({ ...entry, user_answer: '3' });
  // The list has to match in length too, so the second write changed the stored question instead
  // of adding another.
  expect((await listQuestionEntries({ search: '1 + 1' })).items).toMatchObject([
    { user_answer: '3', options: {}, practice: { is_mistake: true } },
  ]);
});

test('a question is looked up by its chat; only a failure is no answer', async () => {
  expect(await lookupNotebookEntry('s1', 'q1')).toBeNull();
  expect(asked()).toBe('/entries/lookup/by-question?session_id=s1&question_id=q1&missing_ok=true');

  const path = '/api/question-notebook/entries/lookup/by-question';
  // Holds for one request only. A 404 has to end in null just as the empty answer above does.
  phone.sandbox.fault({ path, status: 404, times: 1 });
  expect(await lookupNotebookEntry('s1', 'q1', 't1')).toBeNull();
  expect(asked()).toMatch(/&turn_id=t1$/);
  phone.sandbox.fault({ path, status: 500, times: 1 });
  await expect(lookupNotebookEntry('s1', 'q1')).rejects.toMatchObject({ status: 500 });
});

test('an empty answer to a write is a success, unless the new set has to be known', async () => {
  // Set without `times`, since each of the four writes below has to meet it.
  phone.sandbox.fault({ path: '/api/question-notebook/*', status: 200 });
  await updateNotebookEntry(1, { resolved: true });
  await upsertExamWrongEntry({ origin_ref: 'exam:1', question_id: 'q1', question: '?', is_correct: false });
  await bulkLinkEntriesToCategory([1], 2);
  await expect(createCategory('Geometry')).rejects.toThrow();
});
