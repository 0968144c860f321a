/*
 * These tests render the board's query hooks with the app's own query client and a `fetch` whose
 * answers each test sets through `answer`. They check what stays on show while requests repeat,
 * fail or change their key. One client serves all three tests.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { queryClient } from '@/lib/query';

import type { CompareSort } from './compare';
import { useClassBoard, useCompare, useDigest } from './queries';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

/** What the server answers, or the status with which it fails. */
let answer: (url: string, method?: string) => object | number;
// `answer` is looked up at each request, so a test can replace it; a number becomes an empty reply
// with that status.
global.fetch = async (url, init) => {
  const body = answer(String(url), init?.method);
  return typeof body === 'number' ? Response.json({}, { status: body }) : Response.json(body);
};

test('a digest is asked for until it is written, also when some questions fail, and anew after each order', async () => {
  jest.useFakeTimers();
  let polls = 0;
  answer = (_, method) => {
    if (method === 'POST') return { status: 'ok', digest: {}, regenerating: true };
    // Only reading counts, not ordering. Every third read fails, and the first says that nothing
    // is being written, so no polling starts before an order.
    polls += 1;
    return polls % 3 === 0 ? 502 : { status: 'ok', digest: {}, regenerating: polls > 1 };
  };
  const { result, unmount } = renderHook(() => useDigest('3'), { wrapper });
  await waitFor(() => expect(result.current.digest.data).toBeDefined());
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(polls).toBe(1);
  for (let order = 1; order <= 2; order += 1) {
    await act(() => result.current.writing.mutateAsync());
    // Two minutes are twice what 24 polls at 2.5 seconds take, so a poll too many would show.
    await act(() => jest.advanceTimersByTimeAsync(120_000));
    // Failed reads use up attempts as well: 25 reads after the first order, 49 after the second.
    // Neither is a multiple of 3, so each round ends on a good answer and `error` is null.
    expect(polls).toBe(1 + 24 * order);
    expect(result.current.digest).toMatchObject({ error: null, data: { view: { regenerating: true } } });
  }
  // Unmounting comes first, while the timers that the hook set still belong to the fake clock.
  unmount();
  jest.useRealTimers();
});

test('the figures of one class never stay under the name of another whose own failed to load', async () => {
  answer = (url) => (url.includes('class_id=2') ? 502 : { roster: 30 });
  const { result, rerender } = renderHook(
    ({ classId }: { classId: number }) => useClassBoard({ classId, days: 7 }, true),
    { wrapper, initialProps: { classId: 1 } },
  );
  await waitFor(() => expect(result.current.data?.overview.roster).toBe(30));
  rerender({ classId: 2 });
  // While class 2 loads, the figures of class 1 are still there, but marked as placeholder; the
  // failure then has to remove them.
  expect(result.current).toMatchObject({ isPlaceholderData: true, data: { overview: { roster: 30 } } });
  await waitFor(() => expect(result.current.error).toBeTruthy());
  expect(result.current.data).toBeUndefined();
});

test('students in another order stay when the new one fails to load', async () => {
  answer = (url) => (url.includes('sort=weak') ? 502 : { rows: [{ user_id: 3 }] });
  const { result, rerender } = renderHook(
    ({ sort }: { sort: CompareSort }) => useCompare({ classId: 1, days: 7 }, sort),
    { wrapper, initialProps: { sort: 'avg' } as { sort: CompareSort } },
  );
  await waitFor(() => expect(result.current.data?.rows).toHaveLength(1));
  rerender({ sort: 'weak' });
  await waitFor(() => expect(result.current.error).toBeTruthy());
  // Unlike the class board, the old rows outlive the error, since they show the same class in
  // another order.
  expect(result.current).toMatchObject({ isPlaceholderData: true, data: { rows: [{ userId: '3' }] } });
});
