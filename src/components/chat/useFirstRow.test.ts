import { act, renderHook } from '@testing-library/react-native';

import { useFirstRow } from './useFirstRow';

const rows = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, index) => ({ id: from + index }));

test('what was shown once stays, while rows come, go and come back around it', () => {
  const { result, rerender } = renderHook(useFirstRow, { initialProps: rows(0, 0) });
  const first = (now: ReturnType<typeof rows>) => {
    rerender(now);
    return now[result.current[0]]?.id;
  };
  const showOlder = () => act(() => result.current[1]());
  expect(first(rows(30, 32))).toBe(30);
  // The history comes late. None of it would leave a page that can't be scrolled, and all of it takes long.
  expect(first(rows(0, 32))).toBe(12);
  expect(first(rows(0, 60))).toBe(12);

  // The first pair is being deleted, which the server refuses.
  expect(first([...rows(0, 12), ...rows(14, 60)])).toBe(14);
  expect(first(rows(0, 60))).toBe(12);
  showOlder();
  expect(first(rows(0, 62))).toBe(0);
  // Another branch.
  expect(first(rows(70, 92))).toBe(70);
});
