/*
 * Runs the way from a learner's goal to a stored path against a sandbox server: interview
 * questions, draft, edits to the outline, creation and a mastery override. Requests pass through a
 * mock around the phone's fetch, so the tests can read the bodies that were sent and let one
 * request fail. The tests share that sandbox and mock.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import {
  fetchMasteryTopic,
  fetchMasteryTopics,
  fetchObjectiveReport,
  setMasteryObjectiveOverride,
} from './client';
import { createTopicOnce, generateMasteryTopicDraft, generateMasteryTopicInterview } from './creation';
import {
  deleteModule,
  deletePoint,
  isAnswered,
  isComplete,
  newOutline,
  noAnswer,
  spokenAnswers,
} from './outline';

const sandbox = createSandbox();
const server = phoneFetch(sandbox, '13800000001');
const ask = jest.fn(server);
global.fetch = ask;
/**
 * The last request that had a body, so reads without one that came later don't get in the way.
 */
const lastBody = (): Record<string, unknown> =>
  JSON.parse(String(ask.mock.calls.findLast(([, request]) => request?.body)?.[1]?.body));
const wish = { name: '', goal: 'Fractions', sources: [] };

test('questions without words are left out, all others get an id and a kind', async () => {
  const questions = [
    { id: 'x' },
    { question: '  ' },
    { question: 'A', id: '' },
    { question: 'B', kind: 'text', options: [1, 2] },
    { question: 'C', kind: 'multi' },
  ];
  // The two wordless questions take up places 1 and 2. Ids are given before they are dropped, so
  // "A" becomes q3 and not q1.
  sandbox.fault({ path: '/api/mastery-paths/topics/interview', body: { questions }, times: 1 });
  // The emoji is several code points joined into one visible character, the 40th. The name must
  // keep it whole.
  const goal = `${'a'.repeat(39)}👩‍🏫 and more`;
  expect(await generateMasteryTopicInterview({ ...wish, goal })).toEqual([
    { id: 'q3', question: 'A', kind: 'choice', options: [] },
    { id: 'q4', question: 'B', kind: 'text', options: ['1', '2'] },
    { id: 'q5', question: 'C', kind: 'choice', options: [] },
  ]);
  expect(lastBody().name).toBe(`${'a'.repeat(39)}👩‍🏫`);
});

test('the tutor hears what was answered, not what was skipped', () => {
  const questions = ['a', 'b', 'c'].map((id) => ({ id, question: id, kind: 'choice' as const, options: [] }));
  const answers = {
    a: { option: 'Often', note: ' at home ', skipped: false },
    b: { option: 'Never', note: '', skipped: true },
  };
  expect(spokenAnswers(questions, answers)).toEqual(['Often；at home']);
  // A skipped question counts as answered, though nothing of it is told to the tutor. A note of
  // blanks doesn't count.
  expect([answers.b, undefined, { ...noAnswer, note: ' ' }].map(isAnswered)).toEqual([true, false, false]);
});

test('an edited outline becomes a path, with all that the draft said of its modules', async () => {
  const draft = await generateMasteryTopicDraft(wish, { mustCover: [], answers: [] });
  expect(lastBody()).not.toHaveProperty('learner_answers');
  const modules = draft.modules.map((module) => ({ ...module, color: 'blue' }));
  let outline = newOutline({ ...draft, modules }, wish.goal);
  const [first, second] = outline.modules;
  if (!first || !second) throw new Error('The draft is too short');
  outline = deleteModule(outline, first.id);
  expect(outline.deletedNames).toEqual([first.name]);
  // Each edit returns a new outline, so the result has to be kept, while `second` still lists the
  // points it had.
  for (const { id } of second.knowledge_points) outline = deletePoint(outline, second.id, id);
  expect(isComplete(outline)).toBe(false);
  outline = deleteModule(outline, second.id);
  expect(isComplete(outline)).toBe(true);

  const path = { ...wish, ...outline, emoji: '🎓' };
  // The server stores the path first and only then does the answer get lost. The second call has
  // to find that path: one topic with this goal, not two.
  ask.mockImplementationOnce(async (...request) => {
    await server(...request);
    throw new TypeError('Network request failed');
  });
  await expect(createTopicOnce(path)).rejects.toThrow();
  const { path_id } = await createTopicOnce(path);
  expect((await fetchMasteryTopics()).filter(({ metadata }) => metadata.goal === wish.goal)).toHaveLength(1);
  // The third module is the only one left, so its order starts again at 0. Its colour shows that
  // unknown fields are sent too.
  expect(lastBody().modules).toMatchObject([
    { color: 'blue', order: 0, knowledge_points: [{ module_id: 'm3' }, { module_id: 'm3' }] },
  ]);
  const again = await generateMasteryTopicDraft(wish, { mustCover: outline.deletedNames, answers: ['x'] });
  expect(again.modules[0]?.name).toBe(first.name);

  const point = (await fetchMasteryTopic(path_id)).map.modules[0]?.knowledge_points[0]?.id ?? '';
  await setMasteryObjectiveOverride(path_id, point, true);
  expect(await fetchObjectiveReport(path_id, point)).toMatchObject({ mastery: 1, isOwnJudgement: true });
  await setMasteryObjectiveOverride(path_id, point, false);
  expect(await fetchObjectiveReport(path_id, point)).toMatchObject({ mastery: 0, isOwnJudgement: false });
});
