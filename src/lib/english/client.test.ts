/*
 * Runs the English clients against the sandbox server, so that the requests they build and the way
 * they read answers are tested together. `fetch` is replaced by a mock that passes requests on to
 * the sandbox and records them. The first two tests walk through the server's own state, where
 * each step depends on those before it. The later ones use `sandbox.fault` to set the next answer
 * and then look at the request sent or the value read.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import {
  exposeWord,
  getQuestion,
  getQueue,
  getStats,
  getWordAudio,
  getWordCard,
  listBanks,
  reportContent,
  startQuiz,
  submitAnswer,
} from './client';
import {
  getGrammarPoint,
  getGrammarReview,
  getGrammarTopicPoints,
  listGrammarTopics,
  submitGrammarAnswer,
} from './grammarClient';
import { getPendingWords, getReadGateConfig, skipWordRead, submitWordRead } from './readGateClient';
import {
  createDrill,
  getSentenceAudio,
  getVoiceProfile,
  listShadowRuns,
  submitShadow,
  submitShadowRun,
} from './shadowClient';
import {
  getSceneCard,
  getSceneCardGroups,
  getSpeakingSession,
  listSceneCards,
  listSpeakingSessions,
  reviewSpeaking,
} from './speakingClient';

/**
 * Shared by the whole file, so what one test does to the learner's state is still there in the
 * next.
 */
const sandbox = createSandbox();
const server = jest.fn(phoneFetch(sandbox, '13800000006'));
global.fetch = server;

test('a new word is shown, asked, read aloud, and comes back', async () => {
  const bank = (await listBanks()).find(({ default_pick }) => default_pick);
  if (!bank) throw new Error('No bank');
  // `learned` stays undefined for a bank that was not begun, while a missing `mastered` would read
  // as 0.
  expect(bank).toMatchObject({ type: 'standard', learned: undefined, mastered: 0 });
  const [first] = await getQueue(bank.id);
  expect(first).toMatchObject({ kind: 'new_word', round_no: null });
  // The fallback only satisfies the type: without a first item the line above would have failed.
  const wordId = first?.word_id ?? 0;
  expect((await getWordCard(wordId)).collocations).toEqual([
    { en: 'make a journey', zh: '去旅行' },
    { en: 'a long journey', zh: '' },
  ]);
  // Being shown moves the word on: the same word now stands in the queue as "first_test" instead
  // of "new_word".
  await exposeWord(wordId, bank.id);
  expect((await getQueue(bank.id))[0]).toMatchObject({ kind: 'first_test', word_id: wordId });

  const question = await getQuestion({ wordId, kind: 'first_test', seq: 0 });
  const answer = { wordId, kind: 'first_test', questionType: question.question_type } as const;
  // The client says whether the answer was right; the server only schedules by it.
  const schedule = await submitAnswer({ ...answer, correct: false, latencyMs: 900, hinted: false });
  // Schedules are in Unix seconds and `Date.now()` in milliseconds, hence the division.
  expect(schedule.consolidate_due_at).toBeGreaterThan(Date.now() / 1000);
  const comingBack = (await getQueue(bank.id)).filter(({ word_id }) => word_id === wordId);
  // A wrong first answer puts the word in the queue twice, each entry due at its own time from the
  // schedule.
  expect(comingBack).toMatchObject([
    { kind: 'review', due_at: schedule.fsrs_due },
    { kind: 'consolidate', due_at: schedule.consolidate_due_at },
  ]);
  // The wrong answer counts as a first test and a learned word, but not as a review.
  expect((await getStats(0)).today).toMatchObject({ learned: 1, first_tests: 1, reviews: 0 });
  expect(await getWordAudio("o'clock", 'uk')).toMatch(/\/uk\/o'clock.wav$/);

  // Skipping does not settle the reading: the word is still pending afterwards.
  await skipWordRead(wordId);
  expect(await getPendingWords()).toMatchObject([{ word: 'journey' }]);
  expect(await getReadGateConfig()).toEqual({ pending_count: 1, retry_limit: 3, review_enabled: true });
  const read = { audioB64: 'c291bmQ=', format: 'm4a', wordId, stage: 'review' } as const;
  // Both readings send the same sound and differ only in length: 0.3 seconds fails with nothing
  // heard, 2 seconds passes. The failed one counts as well, hence 2 attempts.
  expect(await submitWordRead({ ...read, durationS: 0.3 })).toMatchObject({ passed: false, heard: '' });
  expect(await submitWordRead({ ...read, durationS: 2 })).toMatchObject({ passed: true, attempts: 2 });

  // One word is asked in three rounds. The server nests the rounds under their word, and
  // `startQuiz` flattens them into three entries with the same `word_id`.
  expect(await startQuiz(bank.id, 1)).toMatchObject(
    [1, 2, 3].map((round_no) => ({ word_id: wordId, round_no })),
  );
  await reportContent({ targetKind: 'word', targetRef: String(wordId), note: '' });
});

test('grammar is explained, practised and reviewed', async () => {
  const [topic] = await listGrammarTopics();
  const [point] = await getGrammarTopicPoints(topic?.id ?? 0);
  const pointId = point?.id ?? 0;
  expect(point).toMatchObject({ state: '', started: false });
  expect((await getGrammarPoint(pointId)).quiz_items[1]).toMatchObject({ options: [] });
  // The blank and the capital are sent as they are; it is the server that forgives them and
  // answers with its own spelling.
  const given = { pointId, questionIdx: 1, answer: ' Written' };
  expect(await submitGrammarAnswer(given)).toEqual({ correct: true, answer: 'written' });
  expect((await getGrammarTopicPoints(topic?.id ?? 0))[0]?.started).toBe(true);
  // A point just answered correctly is not due for review yet.
  expect(await getGrammarReview()).toEqual({ items: [], overdue_total: 0 });
});

/** Nothing is left out that the server needs, and nothing is sent that it could misread. */
test.each<[address: string, ask: () => Promise<unknown>, body?: object]>([
  ['wordbanks', () => listBanks({ type: '' })],
  ['wordbanks?type=scene&level=a%20b', () => listBanks({ type: 'scene', level: 'a b' })],
  [
    'word/7/question?kind=quiz&round=0&seq=0',
    () => getQuestion({ wordId: 7, kind: 'quiz', round: 0, seq: 0 }),
  ],
  [
    'word/7/question?kind=review&last_type=form_pick',
    () => getQuestion({ wordId: 7, kind: 'review', round: null, lastType: 'form_pick' }),
  ],
  ['sentence-audio', () => getSentenceAudio('Hello'), { text: 'Hello' }],
  ['scene-cards?kind=scene', () => listSceneCards({ kind: 'scene', level: '', shadow: false })],
  [
    'scene-cards?kind=scene&level=senior&shadow=1&band=core',
    () => listSceneCards({ kind: 'scene', level: 'senior', shadow: true, band: 'core' }),
  ],
  ['scene-cards/groups', getSceneCardGroups],
  ['scene-cards/7', () => getSceneCard(7)],
  ['scene-cards/drill', () => createDrill('senior', 'th'), { level: 'senior', focus: 'th', size: 6 }],
  ['speaking/sessions?limit=20&offset=0', () => listSpeakingSessions()],
  ['speaking/sessions/7', () => getSpeakingSession(7)],
  ['speaking/sessions/7/review', () => reviewSpeaking(7)],
  [
    'speaking/shadow',
    () => submitShadow({ audioB64: 'AA==', format: 'm4a', targetText: 'Hi', durationS: 1, cardId: 0 }),
    { audio_b64: 'AA==', format: 'm4a', target_text: 'Hi', duration_s: 1, word_ids: [] },
  ],
  ['speaking/shadow-runs?limit=30&offset=60', () => listShadowRuns(30, 60)],
  ['speaking/voice-profile', getVoiceProfile],
])('it asks for %s, and an empty answer is read as well', async (address, ask, ...[body]) => {
  // The next English request gets an empty object, so each client must cope with missing fields.
  // The rows also fix what goes into the query: a round or seq of 0 is sent, while a round of null
  // and an empty level or type are left out.
  sandbox.fault({ path: '/api/english/*', body: {}, times: 1 });
  await ask();
  const [url, request] = server.mock.lastCall ?? [];
  // A bare question mark would be a quantifier in the pattern. The end is anchored, so an extra
  // parameter fails the test.
  expect(String(url)).toMatch(new RegExp(`/api/english/${address.replace(/[?]/g, '\\?')}$`));
  // Compared as text, so the order of the keys counts too. Rows without a body expect undefined.
  expect(request?.body).toBe(body && JSON.stringify(body));
});

test('what is read along comes with its scores, and a set with its sounds', async () => {
  const pronunciation = { overall: 80, words: [{ word: 'hi', score: 80 }] };
  // The first entry of `sent_meta` lacks the full stop and has no focus; the sentence keeps its
  // own text and gets an empty focus.
  const materials = { sentences: ['Hi.', 'Bye.'], sent_meta: [{ en: 'Hi' }, { en: 'Bye.', focus: ['b'] }] };
  const answers = [
    { accuracy: 0.9, pronunciation },
    { card: { id: 7, materials: JSON.stringify(materials) } },
  ];
  // Each fault serves one request, in the order set: the scores go to `submitShadow`, the card to
  // `getSceneCard`.
  for (const body of answers) sandbox.fault({ path: '/api/english/*', body, times: 1 });
  const read = { audioB64: 'AA==', format: 'm4a', targetText: 'Hi', durationS: 1 };
  expect(await submitShadow(read)).toMatchObject({
    accuracy: 0.9,
    pronunciation: { overall: 80, words: [{ word: 'hi', score: 80, tip: '' }] },
  });
  expect((await getSceneCard(7)).sentences).toEqual([
    { en: 'Hi.', focus: [] },
    { en: 'Bye.', focus: ['b'] },
  ]);
  const run = { card_id: null, scene_id: 'drill_th', shelf: 'senior', band: 'core', drill: true };
  sandbox.fault({ path: '/api/english/*', body: {}, times: 1 });
  await submitShadowRun({ ...run, sentences_n: 6, avg_pron: null, avg_acc: 88 });
  // A null card must be sent as null and not dropped from the body.
  expect(String(server.mock.lastCall?.[1]?.body)).toContain('"card_id":null');
});
