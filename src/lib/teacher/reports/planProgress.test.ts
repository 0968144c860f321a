/*
 * Checks how the modules of a plan are counted, which one is the current one, and which level a
 * knowledge point gets.
 */
import { kpChipLevel, planModuleProgress } from './planProgress';

test.each([
  [[], [0, null, '', 0, 0]],
  [
    ['3/3', '0/0', '1/4'],
    [1, 2, '0/0', 0, 0],
  ],
  [
    ['3/3', '1/4'],
    [1, 2, '1/4', 1, 4],
  ],
  [
    ['3/3', '5/4'],
    [2, null, '', 0, 0],
  ],
])('a plan of %j', (modules, expected) => {
  // The other fields are compared by position, so the expected lists follow the order in which
  // planModuleProgress returns them. '0/0' is never done, while '5/4' is.
  const { totalModules, ...progress } = planModuleProgress(
    modules.map((name) => {
      const [done = 0, total = 0] = name.split('/').map(Number);
      return { name, done, total };
    }),
  );
  expect(totalModules).toBe(modules.length);
  expect(Object.values(progress)).toEqual(expected);
});

test('what went wrong counts more than what was mastered', () => {
  const weak = new Set(['Sums']);
  const levelOf = (name: string, mastered: boolean, pct: number) =>
    kpChipLevel({ name, mastered, pct }, weak);
  // Mastered in full, yet being in `weak` is tested first.
  expect(levelOf('Sums', true, 100)).toBe('urg');
  expect(levelOf('Sets', true, 100)).toBe('done');
  expect(levelOf('Sets', false, 1)).toBe('warnc');
  expect(levelOf('Sets', false, 0)).toBe('muted');
});
