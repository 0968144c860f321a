import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { queryClient } from '@/lib/query';

import { makeChat } from '../../../server/chat/sessions';
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { useChatSessions } from './queries';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));
notifyManager.setNotifyFunction(act);

test('the list reads on behind guided conversations, but not by itself where that has failed', async () => {
  const sandbox = createSandbox();
  const answer = phoneFetch(sandbox, '13800000001');
  const asked: string[] = [];
  global.fetch = async (url, init) => {
    asked.push(new URL(String(url)).search);
    if (asked.length === 2) throw new TypeError('Network request failed');
    return answer(String(url), init);
  };
  for (let number = 0; number < 55; number += 1) {
    makeChat(sandbox.world, 1001, 'Guided', ['Go on']).preferences.capability = 'mastery_path';
  }
  const { result } = renderHook(() => useChatSessions(1), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
    ),
  });
  await waitFor(() => expect(result.current.moreError).toBeTruthy());
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(asked).toEqual(['?limit=50&offset=0', '?limit=50&offset=50']);

  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.items?.[0]?.title).toBe('Why the sky is blue'));
  expect(result.current.count).toBe(String(result.current.items?.length));
});
