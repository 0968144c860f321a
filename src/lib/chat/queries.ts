import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useFocusQuery } from '@/lib/query';

import { deleteSession, listChatSessions } from './client';

const sessionsKey = ['chat-sessions'];

/** The latest conversations with the tutor, which several screens show. */
export const useChatSessions = () =>
  useFocusQuery({ queryKey: sessionsKey, queryFn: () => listChatSessions() });

export function useDeleteChatSession() {
  const queries = useQueryClient();
  return useMutation({
    mutationFn: deleteSession,
    onSuccess: () => queries.invalidateQueries({ queryKey: sessionsKey }),
  });
}
