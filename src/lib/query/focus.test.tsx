import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { queryClient, useFocusQuery, usePagedQuery } from '.';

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

test.each([
  ['that the server counts', 5],
  ['that it does not count', undefined],
])('a long list %s loads page by page to its end', async (_, total) => {
  const numbers = [1, 2, 3, 4, 5];
  const loadPage = jest.fn(async (offset: number, limit: number) => ({
    items: numbers.slice(offset, offset + limit),
    total,
  }));
  const { result } = renderHook(
    () => usePagedQuery({ queryKey: ['numbers', total], pageSize: 2, loadPage }),
    {
      wrapper,
    },
  );
  await waitFor(() => expect(result.current.items).toEqual([1, 2]));

  for (const loaded of [4, 5, 5]) {
    act(() => {
      result.current.loadMore();
      result.current.loadMore();
    });
    await waitFor(() => expect(result.current.items).toEqual(numbers.slice(0, loaded)));
  }
  expect(loadPage).toHaveBeenCalledTimes(3);
});
