import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useFocusQuery } from '@/lib/query';

import { deleteSession, listChatSessions } from './client';
import type { ChatSession } from './types';

const sessionsKey = ['chat-sessions'];

/** The latest conversations with the tutor, which several screens show. */
export const useChatSessions = () =>
  useFocusQuery({ queryKey: sessionsKey, queryFn: () => listChatSessions() });

/** What the list calls a conversation, until that has loaded itself. */
export const useListedTitle = (sessionId: string) =>
  useQueryClient()
    .getQueryData<ChatSession[]>(sessionsKey)
    ?.find(({ session_id }) => session_id === sessionId)?.title;

export function useDeleteChatSession() {
  const queries = useQueryClient();
  return useMutation({
    mutationFn: deleteSession,
    onSuccess: () => queries.invalidateQueries({ queryKey: sessionsKey }),
  });
}
