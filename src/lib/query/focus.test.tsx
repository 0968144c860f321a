import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { queryClient, readBehind, useDeletion, useFocusQuery } from '.';

let mockFocused = true;
jest.mock('expo-router', () => ({ useIsFocused: () => mockFocused }));

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('a screen loads anew each time it comes to the front, and keeps what it showed meanwhile', async () => {
  let visits = 0;
  const { result, rerender } = renderHook(
    () => useFocusQuery({ queryKey: ['visits'], queryFn: async () => (visits += 1) }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.data).toBe(1));

  mockFocused = false;
  rerender(null);
  await act(() => queryClient.invalidateQueries());
  expect(visits).toBe(1);

  mockFocused = true;
  rerender(null);
  expect(result.current).toMatchObject({ data: 1, isFetching: true });
  await waitFor(() => expect(result.current.data).toBe(2));
});

test('a screen below shows what changed, not an answer that was asked for earlier', async () => {
  const answers: ((names: string[]) => void)[] = [];
  const queryFn = () => new Promise<string[]>((resolve) => answers.push(resolve));
  const { result, rerender } = renderHook(() => useFocusQuery({ queryKey: ['below'], queryFn }), { wrapper });
  mockFocused = false;
  rerender(null);
  readBehind(['below']);
  mockFocused = true;
  rerender(null);

  await act(async () => answers[0]?.(['Lin']));
  expect(result.current).toMatchObject({ data: undefined, error: null, isFetching: true });
  await act(async () => answers[1]?.(['Lin', 'Chen']));
  await waitFor(() => expect(result.current.data).toEqual(['Lin', 'Chen']));
  expect(answers).toHaveLength(2);
});

test('what was deleted is gone, also where the list can not be read anew', async () => {
  let isDown = false;
  const queryFn = async () => {
    if (isDown) throw new Error('No answer');
    return [1, 2, 3];
  };
  const { result } = renderHook(
    () => ({
      list: useFocusQuery({ queryKey: ['rows'], queryFn }),
      deletion: useDeletion(
        ['rows'],
        async (_: number) => undefined,
        (row: number) => row,
      ),
    }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.list.data).toEqual([1, 2, 3]));
  isDown = true;
  await act(() => Promise.all([1, 3].map((row) => result.current.deletion.mutateAsync(row))));
  await waitFor(() => expect(result.current.list.error).toBeTruthy());
  expect(result.current.list.data).toEqual([2]);
});
