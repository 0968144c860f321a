import { useMutation, type QueryKey } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';

import { changeItems, loadedItems, reread, usePagedQuery } from '@/lib/query';

import { deleteSession, isMasterySession, listSessions } from './client';
import type { ChatSession } from './types';

const sessionsKey = ['chat-sessions'];

/** The conversations with the tutor, the latest first, which several screens show: as many as are `wanted`, or more. */
export const useChatSessions = (wanted: number) => useTutorChats(sessionsKey, wanted);

/** The conversations whose titles hold these words. All are looked through, and show as soon as they are found. */
export function useChatSearch(words: string) {
  const search = words.trim().toLowerCase();
  const chats = useTutorChats([...sessionsKey, 'search'], search ? Infinity : 0);
  const known = chats.items ?? loadedItems<ChatSession>(sessionsKey).filter(isTutorChat);
  return { ...chats, items: known.filter(({ title }) => title.toLowerCase().includes(search)) };
}

const isTutorChat = (session: ChatSession) => !isMasterySession(session);

/** The server lists the conversations of guided learning, too, so there may be few others among the first. */
function useTutorChats(queryKey: QueryKey, wanted: number) {
  const query = usePagedQuery({
    queryKey,
    pageSize: 50,
    rereadUpTo: 50,
    loadPage: async (offset, limit) => ({ items: await listSessions(limit, offset) }),
    keyOf: ({ session_id }) => session_id,
    enabled: wanted > 0,
  });
  const { items: all, hasMore, moreError, isFetching, isLoadingMore } = query;
  const items = all?.filter(isTutorChat);
  const isShort = items !== undefined && items.length < wanted && hasMore && !moreError;

  const readOn = useEffectEvent(query.loadMore);
  useEffect(() => {
    if (isShort && !isFetching && !isLoadingMore) readOn();
  }, [all, isShort, isFetching, isLoadingMore]);

  const count = items && `${items.length}${hasMore ? '+' : ''}`;
  return { ...query, items, isShort, count };
}

/** What the list calls a conversation, until that has loaded itself. */
export const useListedTitle = (sessionId: string) =>
  loadedItems<ChatSession>(sessionsKey).find(({ session_id }) => session_id === sessionId)?.title;

export function useDeleteChatSession() {
  return useMutation({
    mutationFn: deleteSession,
    onSuccess: (_, gone) => {
      changeItems<ChatSession>(sessionsKey, (session) => (session.session_id === gone ? null : session));
      void reread(sessionsKey);
    },
    onError: () => void reread(sessionsKey),
  });
}
