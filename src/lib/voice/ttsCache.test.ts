/*
 * Pins down the index of the stored clips: how keys are made, what is read from a damaged file,
 * and which clips give way.
 */
import { parseTtsIndex, ttsCacheKey, upsertAndPrune } from './ttsCache';

test('clips that are stored already keep their keys', () => {
  // Both halves are padded to eight digits; the second has only seven of its own.
  expect(ttsCacheKey('')).toBe(
    (2166136261).toString(16).padStart(8, '0') + (16777619).toString(16).padStart(8, '0'),
  );
  expect(ttsCacheKey('abc')).toBe('1a47e90b196c3cd5');
  // The two share their first UTF-16 unit, so the second must count as well.
  expect(ttsCacheKey('😀')).not.toBe(ttsCacheKey('😁'));
});

test('a broken index is an empty one, and a broken entry is left out', () => {
  for (const raw of [undefined, null, '', '{', '[]', 'null', '"a"']) expect(parseTtsIndex(raw)).toEqual({});
  const good = { file: 'a.mp3', t: 5 };
  expect(
    parseTtsIndex(JSON.stringify({ a: { ...good, more: 1 }, b: { file: 'b.mp3', t: '5' }, c: 7 })),
  ).toEqual({
    a: good,
  });
});

test('the oldest clips make room, the first stored among equals', () => {
  const index = { a: { file: 'a', t: 2 }, b: { file: 'b', t: 1 }, c: { file: 'c', t: 1 } };
  expect(upsertAndPrune(index, 'd', 'd', 9, 4).evicted).toEqual([]);
  const pruned = upsertAndPrune(index, 'd', 'd', 9, 2);
  // Four entries with room for two: b and c have the lowest `t`.
  expect(pruned.evicted).toEqual(['b', 'c']);
  expect(Object.keys(pruned.index)).toEqual(['a', 'd']);
  // A known key is replaced in its place, so three still fit.
  expect(Object.keys(upsertAndPrune(index, 'a', 'new', 9, 3).index)).toEqual(['a', 'b', 'c']);
  expect(index.a.file).toBe('a');
});
