import { hashKey, useMutation, useQuery } from '@tanstack/react-query';

import { queryClient } from '@/lib/query';

import { fetchMonthly, generateCommentary, type MonthlyLearningReport, type ReportMonth } from './client';

const monthKey = ({ year, month, lang }: ReportMonth) => ['learning-report', year, month, lang];

/** Stays as it is until another month is chosen. */
export const useMonthlyReport = (month: ReportMonth) =>
  useQuery({ queryKey: monthKey(month), queryFn: () => fetchMonthly(month), staleTime: Infinity });

/** Writes for the month that is shown. The text goes there, and a failure shows there, also when another is shown by then. */
export function useGenerateCommentary(shown: ReportMonth) {
  const { mutate, isPending, variables, error } = useMutation({
    mutationFn: ({ month, force }: { month: ReportMonth; force: boolean }) =>
      generateCommentary(month, force),
    onSuccess: (content, { month }) =>
      queryClient.setQueryData<MonthlyLearningReport>(
        monthKey(month),
        (report) => report && { ...report, commentary: { content, updated_at: Date.now() / 1000 } },
      ),
  });
  const isShown = variables !== undefined && hashKey(monthKey(variables.month)) === hashKey(monthKey(shown));
  return {
    generate: (force: boolean) => mutate({ month: shown, force }),
    isPending,
    error: isShown ? error : null,
  };
}
