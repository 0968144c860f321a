import { useMutation, useQuery } from '@tanstack/react-query';

import type { MasterySessionMode } from '@/lib/chat';
import { useFocusQuery } from '@/lib/query';

import { fetchMasteryAskHint, fetchMasteryTopic, fetchMasteryTopics, setMasterySessionMode } from './client';

export const topicsKey = ['mastery-topics'];

export const useMasteryTopics = (status: 'active' | 'all' = 'active') =>
  useFocusQuery({ queryKey: [...topicsKey, status], queryFn: () => fetchMasteryTopics(status) });

export const useMasteryTopic = (pathId: string) =>
  useFocusQuery({ queryKey: ['mastery-topic', pathId], queryFn: () => fetchMasteryTopic(pathId) });

/** `sessionId` is `null` in a conversation that has not begun. */
export const useAskHint = (pathId: string, sessionId: string | null) =>
  useQuery({
    queryKey: ['mastery-hint', pathId, sessionId],
    queryFn: () => fetchMasteryAskHint(pathId, sessionId ?? 'new'),
  });

export const useSetMasteryMode = (pathId: string) =>
  useMutation({
    mutationFn: ({ sessionId, mode }: { sessionId: string; mode: MasterySessionMode }) =>
      setMasterySessionMode(pathId, sessionId, mode),
  });
