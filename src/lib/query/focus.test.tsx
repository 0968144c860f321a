import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { queryClient, useFocusQuery } from '.';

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
