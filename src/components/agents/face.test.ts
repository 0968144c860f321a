/*
 * Pins down the hash, the order in which a face is chosen, and the colours of a gradient.
 */
import { fnv1a, pickFace, pickGradient } from './face';

// 'Smart tutor' gets the palette because the rule for art also matches inside a word.
test('a face follows the emoji, then the subject in the name, then the key', () => {
  expect(fnv1a('')).toBe(2166136261);
  expect(fnv1a('a')).toBe(0xe40c292c);
  expect(pickFace('abc', 'Newton')).toBe('zap');
  expect(pickFace('abc', 'Newton', '🎨')).toBe('palette');
  const names = ['Physics and Math', 'English literature', 'Smart tutor', 'DevOps'];
  expect(names.map((name) => pickFace('abc', name))).toEqual(['calculator', 'bookOpen', 'palette', 'code']);
});

// In #aabbcc, aa is 170; times 0.78 that is 132.6, rounded to 133, or 85. Malformed colours fall
// back to the key's gradient.
test.each([
  [' #ABC ', '#aabbcc', '#85929f'],
  ['fff', '#ffffff', '#c7c7c7'],
  ['#6366F1', '#6366f1', '#4d50bc'],
  ['#000000', '#000000', '#000000'],
  ['#12345', '#0EA5E9', '#6366F1'],
  ['red', '#0EA5E9', '#6366F1'],
])('the colour "%s" leads from %s to %s', (color, from, to) => {
  expect(pickGradient('abc', color)).toEqual([from, to]);
});
