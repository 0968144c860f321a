import AsyncStorage from '@react-native-async-storage/async-storage';

import { durText, fmtDate, gradeOf } from './history';
import { pronunciationTips, readWords } from './reading';
import { cleanCardTitle, levelRows, topicNumber } from './scenes';
import { hashStr } from './sentenceSound';
import { nextBand, runOf, setAvg, setLabel } from './shadow';
import { addRecentAverage, readShadowPlace } from './shadowPlace';

jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);

test.each([
  ['At the café·B1', 'b1', 'At the café'],
  ['At the café·B1#2nd', 'B1', 'At the café'],
  ['At the café·B1#2nd', '', 'At the café·B1#2nd'],
  ['At the café·B1#12', '', 'At the café'],
  ['Shop·B1·A2', 'B1', 'Shop·B1'],
  ['Day·2', '', 'Day·2'],
  ['·B1', 'B1', '·B1'],
  ['A·(x', '(x', 'A'],
  ['', '', ''],
])('the title "%s" of level "%s" shows as "%s"', (title, level, shown) => {
  expect(cleanCardTitle(title, level)).toBe(shown);
});

test('levels without scenes or unknown to the app are left out, and topics keep their numbers', () => {
  const groups = { scene: { baby: { count: 3, samples: [] }, adult: { count: 0, samples: [] } }, exam: {} };
  const senior = { count: 4, samples: ['A·senior', '', 'B', 'C', 'D'] };
  expect(levelRows({ ...groups, scene: { ...groups.scene, senior } })).toMatchObject([
    { level: 'senior', samples: ['A', 'B', 'C'] },
  ]);
  expect(['cet_0', 'cet_12', 'cet'].map((scene_id) => topicNumber({ scene_id }, 4))).toEqual([1, 13, 5]);
});

test('sets are numbered, averaged and reported from what was read', () => {
  const label = (scene_id: string, title = '') => setLabel({ scene_id, title }, 'Warm-up');
  expect(['a_012', 'a_080', 'a_095', 'a_200'].map((id) => label(id))).toEqual(
    ['01', '01', '16', '121'].map((number) => `Warm-up ${number}`),
  );
  expect([label('a', 'Food'), label('a')]).toEqual(['Food', 'Warm-up']);

  const scores = [undefined, { pron: null, acc: 0.874 }, { pron: 90, acc: 0.5 }];
  expect([setAvg(scores), setAvg([undefined])]).toEqual([89, 0]);
  expect(runOf({ focus: 'th', rows: [] }, 'senior', 'core', scores)).toEqual({
    card_id: null,
    scene_id: 'drill_th',
    shelf: 'senior',
    band: 'core',
    sentences_n: 2,
    avg_pron: 90,
    avg_acc: 69,
    drill: true,
  });
});

test('three good sets in a row suggest the next band, and broken storage changes nothing', async () => {
  await AsyncStorage.setItem('eng.shadow.recent', '[90,84,95]');
  expect(nextBand('intro', await addRecentAverage(88))).toBeUndefined();
  expect(nextBand('intro', await addRecentAverage(86))).toBe('core');
  expect(nextBand('challenge', [100, 100, 100])).toBeUndefined();
  expect(nextBand('intro', [100, 100])).toBeUndefined();

  await AsyncStorage.multiSet([
    ['eng.shadow.shelf', 'junior'],
    ['eng.shadow.band', 'none'],
    ['eng.shadow.resume', '{'],
  ]);
  expect(await readShadowPlace()).toEqual({ shelf: 'junior', band: 'intro', isKnown: true, resume: null });
});

test('every word shows how it sounded', () => {
  const ok = (word: string) => ({ word, state: 'ok', heard: '' });
  const words = [
    { word: 'hi', score: 90, tip: 'never' },
    { word: 'hi', score: 50, tip: 'shorter' },
    { word: 'you', score: 85, tip: 'never' },
    ...['a', 'b', 'c', 'd'].map((word) => ({ word, score: 70, tip: word })),
  ];
  const diff = [
    ok('Hi'),
    ok('you'),
    ok('new'),
    { word: 'there', state: 'replaced', heard: 'dare' },
    { word: 'now', state: 'missing', heard: '' },
  ];
  const result = { accuracy: 1, transcript: '', diff, pronunciation: { overall: 80, words, comment: '' } };
  expect(readWords(result).map(({ look, score, heard }) => [look, score, heard])).toEqual([
    ['bad', 50, ''],
    ['good', undefined, ''],
    ['good', undefined, ''],
    ['middling', undefined, 'dare'],
    ['missing', undefined, ''],
  ]);
  expect(pronunciationTips(result).map(({ tip }) => tip)).toEqual(['shorter', 'a', 'b', 'c']);
  expect(readWords({ ...result, pronunciation: null })[0]?.look).toBe('good');
});

test('lengths, days and scores read as people say them', () => {
  const t = jest.fn((key: string, values?: object) => `${key} ${Object.values(values ?? {})}`) as never;
  expect(
    [0, 59, 60, 89, 90, 150].map((seconds) => durText(t, seconds).replace('english.stats.dur_', '')),
  ).toEqual(['sec 0', 'sec 59', 'min 1', 'min 1', 'min 2', 'min 3']);
  expect(fmtDate(new Date(2026, 1, 3, 9, 5).getTime() / 1000)).toBe('02-03 09:05');
  expect([59, 60, 79, 80].map((score) => gradeOf(score))).toEqual([
    'dangerText',
    'warningText',
    'warningText',
    'successText',
  ]);
  expect(['', 'abc', '😀'].map(hashStr)).toEqual([0, 96354, 1772899]);
});
