import { rowChanges } from './changes';

test.each([
  ['nothing', 'abc', 'abc', 0],
  ['a first load', '', 'abc', 1],
  ['a new row', 'abc', 'abcd', 1],
  ['a row that changed while another came', 'abc', 'aXcd', 2],
  ['a pair taken out of the middle', 'abcdef', 'abef', 1],
  ['older rows on top', 'cd', 'abcd', 1],
  ['another branch', 'abcd', 'abXYZ', 3],
  ['a shorter branch', 'abcdef', 'abX', 2],
  ['all gone', 'abc', '', 1],
  ['rows that look alike', 'aaa', 'aa', 1],
])('%s takes the fewest steps', (_, before, after, steps) => {
  const changes = rowChanges([...before], [...after]);
  expect(changes).toHaveLength(steps);

  const page = [...before];
  for (const { index, removed, rows } of changes) page.splice(index, removed, ...rows);
  expect(page.join('')).toBe(after);
});
