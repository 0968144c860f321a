import { useQuery } from '@tanstack/react-query';

import { useDeletion, useFocusQuery } from '@/lib/query';

import type { CheckUp } from './checkUp';
import { abandonSession, fetchReport, getSession, listSessions, type AssessmentSummary } from './client';

const listKey = ['check-ups'];

export const useCheckUps = () => useFocusQuery({ queryKey: listKey, queryFn: listSessions });

export const useAbandon = () => useDeletion(listKey, abandonSession, ({ id }: AssessmentSummary) => id);

/** Read once: from then on the wizard knows better. */
export const useStoredCheckUp = (id: string) =>
  useQuery({
    queryKey: ['check-up', id],
    queryFn: () => getSession(id),
    staleTime: Infinity,
    refetchOnWindowFocus: false,
  });

/** What the AI says to a result, written when it is first asked for. It stays for as long as the wizard is open. */
export function useNarrative({ id, result, narrative }: CheckUp) {
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['check-up-narrative', id],
    queryFn: () => fetchReport(id),
    enabled: result !== null && narrative === '',
    staleTime: Infinity,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
  return { text: narrative || data, error, isWriting: isFetching, retry: () => void refetch() };
}
