/*
 * Checks how an answer in its many spellings is turned into option letters, and how pressing an
 * option adds or removes its letter.
 */
import { optionsNamed, toggleOption } from './answers';

/**
 * The comma in B's text shows that an answer is compared whole before it is split.
 */
const options = { A: 'cat', B: 'dog, wolf', C: 'crab' };

test.each([
  ['A', ['A']],
  [' b ', ['B']],
  ['Crab', ['C']],
  ['dog, wolf', ['B']],
  ['A,C', ['A', 'C']],
  ['A、C', ['A', 'C']],
  ['AC', ['A', 'C']],
  ['(A)', ['A']],
  ['C. Crab', ['C']],
  ['B、dog, wolf', ['B']],
  ['（A）、（C）', ['A', 'C']],
  ['A. cat; C. crab', ['A', 'C']],
  ['A bird', []],
  ['A: bird', []],
  ['', []],
])('the answer %j names %j', (answer, keys) => expect(optionsNamed(answer, options)).toEqual(keys));

test('options are chosen and taken back in any order', () => {
  expect(toggleOption('C', 'A')).toBe('A,C');
  expect(toggleOption('A,C', 'A')).toBe('C');
  expect(toggleOption('', 'B')).toBe('B');
});
