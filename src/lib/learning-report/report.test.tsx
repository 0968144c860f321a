/*
 * Runs the monthly report and the commentary hook against the sandbox, which answers in place of
 * the network. The replaced fetch and the query client are shared by both tests.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { queryClient } from '@/lib/query';

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { fetchMonthly, type ReportMonth } from './client';
import { useGenerateCommentary } from './queries';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000001');

const today = new Date();
/**
 * getMonth counts from 0 and ReportMonth from 1, so March is 2 + 1 = 3.
 */
const thisMonth: ReportMonth = { year: today.getFullYear(), month: today.getMonth() + 1, lang: 'en' };
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('a month tells what the student did in it', async () => {
  const { days, summary } = await fetchMonthly(thisMonth);
  // The list starts with the first of the month: on the 14th, today is at index 13.
  expect(days[today.getDate() - 1]?.minutes).toBe(25);
  expect(summary).toMatchObject({ accuracy_delta_pp: null });
  expect(summary.total_minutes).toBeGreaterThanOrEqual(25);
});

test('a commentary that failed says so under its own month and language alone', async () => {
  const { result, rerender } = renderHook(useGenerateCommentary, {
    wrapper,
    initialProps: { ...thisMonth, year: 2020 },
  });
  act(() => result.current.generate(false));
  await waitFor(() => expect(result.current.error).toMatchObject({ code: 'no_data' }));
  // Only the language differs now, which is enough for another key. The mutation keeps its error,
  // so going back shows it again.
  rerender({ ...thisMonth, year: 2020, lang: 'zh' });
  expect(result.current.error).toBeNull();
  rerender({ ...thisMonth, year: 2020 });
  expect(result.current.error).not.toBeNull();
});
