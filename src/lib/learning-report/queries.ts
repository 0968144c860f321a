import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { fetchMonthly, generateCommentary, type MonthlyLearningReport, type ReportMonth } from './client';

const monthKey = ({ year, month, lang }: ReportMonth) => ['learning-report', year, month, lang];

/** Stays as it is until another month is chosen. */
export const useMonthlyReport = (month: ReportMonth) =>
  useQuery({ queryKey: monthKey(month), queryFn: () => fetchMonthly(month), staleTime: Infinity });

/** The text goes to the month that it was asked for, also when another is shown by then. */
export function useGenerateCommentary() {
  const queries = useQueryClient();
  return useMutation({
    mutationFn: ({ month, force }: { month: ReportMonth; force: boolean }) =>
      generateCommentary(month, force),
    onSuccess: (content, { month }) =>
      queries.setQueryData<MonthlyLearningReport>(
        monthKey(month),
        (report) => report && { ...report, commentary: { content, updated_at: Date.now() / 1000 } },
      ),
  });
}
