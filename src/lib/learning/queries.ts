import { useMutation, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';

import { markMasteryProgress, onMasteryProgress, type MasterySessionMode } from '@/lib/chat';
import { queryClient, reread, useDeletion, useFocusQuery } from '@/lib/query';

import {
  archiveTopic,
  deleteProgress,
  fetchMasteryAskHint,
  fetchMasteryTopic,
  fetchMasteryTopics,
  fetchMasteryTopicSessions,
  fetchObjectiveReport,
  setMasteryObjectiveOverride,
  setMasterySessionMode,
  skipPendingQuestion,
  unarchiveTopic,
  type MasteryTopic,
  type TopicSession,
} from './client';

const topicsKey = ['mastery-topics'];
const topicKey = (pathId: string) => ['mastery-topic', pathId];
const sessionsKey = (pathId: string) => [...topicKey(pathId), 'sessions'];

export const useMasteryTopics = (status: 'active' | 'all' = 'active') =>
  useFocusQuery({ queryKey: [...topicsKey, status], queryFn: () => fetchMasteryTopics(status) });

/** Known at once where a list of paths was open. Hears of what is learned meanwhile. */
export function useMasteryTopic(pathId: string) {
  useEffect(() => onMasteryProgress((id) => id === pathId && void reread(topicKey(pathId))), [pathId]);
  return useFocusQuery({
    queryKey: topicKey(pathId),
    queryFn: () => fetchMasteryTopic(pathId),
    placeholderData: () =>
      queryClient
        .getQueriesData<MasteryTopic[]>({ queryKey: topicsKey })
        .flatMap(([, topics = []]) => topics)
        .find(({ path_id }) => path_id === pathId),
  });
}

const isAnyRunning = (sessions: TopicSession[] = []) => sessions.some(({ isRunning }) => isRunning);

/** The chats of a path. Read again while the tutor answers in one: a chat that was closed doesn't tell when it ends. */
export const useTopicSessions = (pathId: string) =>
  useFocusQuery({
    queryKey: sessionsKey(pathId),
    queryFn: async () => {
      const wasRunning = isAnyRunning(queryClient.getQueryData(sessionsKey(pathId)));
      const sessions = await fetchMasteryTopicSessions(pathId);
      if (wasRunning && !isAnyRunning(sessions)) {
        void queryClient.invalidateQueries({ queryKey: topicKey(pathId), exact: true });
      }
      return sessions;
    },
    refetchInterval: ({ state }) => isAnyRunning(state.data) && 4000,
  });

/** Once it has succeeded, lists and paths on screen are read again. */
function useTopicChange<Change>(mutationFn: (change: Change) => Promise<void>) {
  return useMutation({
    mutationFn,
    onSuccess: () => void reread(topicsKey, ['mastery-topic']),
  });
}

export const useArchiveTopic = () =>
  useTopicChange(({ pathId, archived }: { pathId: string; archived: boolean }) =>
    archived ? archiveTopic(pathId) : unarchiveTopic(pathId),
  );

/** The path's own screen closes after it, so nothing of it is read again. */
export const useDeleteTopic = () =>
  useDeletion(topicsKey, deleteProgress, ({ path_id }: MasteryTopic) => path_id);

export const useSkipQuestion = () => useTopicChange(skipPendingQuestion);

const reportKey = (pathId: string, kpId: string) => ['objective-report', pathId, kpId];

export const useObjectiveReport = (pathId: string, kpId: string) =>
  useFocusQuery({
    queryKey: reportKey(pathId, kpId),
    queryFn: () => fetchObjectiveReport(pathId, kpId),
  });

/** Done when the report shows what it has changed. */
export const useOverride = (pathId: string, kpId: string) =>
  useMutation({
    mutationFn: (mastered: boolean) => setMasteryObjectiveOverride(pathId, kpId, mastered),
    onSuccess: () => {
      markMasteryProgress(pathId);
      return reread(reportKey(pathId, kpId));
    },
  });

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
