import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { queryClient } from '@/lib/query';

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { useClassOverview, useExamResult, useJoinClass } from './queries';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('an overview that was asked for before joining a class does not undo it', async () => {
  const sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13900000009');
  const body = { classes: [], my_teachers: [], pending_exams: 0 };
  sandbox.fault({ path: '/api/student/class-overview', body, delayMs: 300, times: 1 });
  const { result } = renderHook(() => ({ overview: useClassOverview(), join: useJoinClass() }), { wrapper });
  await act(() => result.current.join.mutateAsync({ code: '428610' }));
  await act(() => new Promise((resolve) => setTimeout(resolve, 400)));
  expect(result.current.overview.data?.classes).toHaveLength(1);
});

test('marks are asked for until they are there, and again after a failure', async () => {
  const sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000001');
  const path = '/api/student/exam-tasks/2/result';
  sandbox.fault({ path, body: { status: 'grading', retry_after: 0.02 }, times: 2 });
  sandbox.fault({ path, drop: true, times: 1 });
  const { result } = renderHook(() => useExamResult(2), { wrapper });
  await waitFor(() => expect(result.current.isError).toBe(true));
  expect(result.current.data).toMatchObject({ asked: 2 });
  await act(() => result.current.refetch());
  expect(result.current).toMatchObject({ isError: false, data: { asked: 3, result: { status: 'graded' } } });
});
