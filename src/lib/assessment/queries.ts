import { useMutation, useQuery } from '@tanstack/react-query';

import { queryClient, useFocusQuery } from '@/lib/query';

import { abandonSession, fetchReport, getSession, listSessions } from './client';

const listKey = ['check-ups'];

export const useCheckUps = () => useFocusQuery({ queryKey: listKey, queryFn: listSessions });

export const useAbandon = () =>
  useMutation({
    mutationFn: abandonSession,
    onSettled: () => queryClient.invalidateQueries({ queryKey: listKey }),
  });

/** Read once: from then on the wizard knows better. */
export const useStoredCheckUp = (id: string) =>
  useQuery({
    queryKey: ['check-up', id],
    queryFn: () => getSession(id),
    staleTime: Infinity,
    refetchOnWindowFocus: false,
  });

/** What the AI says to a result, written when it is first asked for. */
export const useNarrative = (id: string, written: string) =>
  useQuery({
    queryKey: ['check-up-narrative', id],
    queryFn: () => fetchReport(id),
    enabled: written === '',
    staleTime: Infinity,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
