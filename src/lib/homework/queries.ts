import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useFocusQuery } from '@/lib/query';

import { getClassOverview, joinByClassCode } from './client';

const overviewKey = ['class-overview'];

/** Several screens show it in turn: what is younger than five seconds is not asked again. */
export const useClassOverview = () =>
  useFocusQuery({ queryKey: overviewKey, queryFn: getClassOverview, staleTime: 5000 });

export function useJoinClass() {
  const queries = useQueryClient();
  return useMutation({
    mutationFn: ({ code, realName }: { code: string; realName?: string }) => joinByClassCode(code, realName),
    onSuccess: (overview) => queries.setQueryData(overviewKey, overview),
  });
}
