import { keepPreviousData, useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { queryClient, useFocusQuery } from '@/lib/query';

import {
  fetchKanbanFollowups,
  fetchKanbanKpWeak,
  fetchKanbanKpWeakDetails,
  fetchKanbanOverview,
} from './classBoard';
import { fetchKanbanCompare, type CompareSort } from './compare';
import { fetchStudentSummary, nextPollMs, regenerateStudentSummary, type SummaryView } from './digest';
import { fetchStudentExams } from './examHistory';

/** A class, and over how many days it is looked at. */
export interface ClassWindow {
  classId: number;
  days: number;
}

/** All that the board of a class shows. What another class or window had stays until the new answers are there. */
export const useClassBoard = ({ classId, days }: ClassWindow, enabled: boolean) =>
  useFocusQuery({
    queryKey: ['class-board', classId, days],
    queryFn: async () => {
      const [overview, weak, followups] = await Promise.all([
        fetchKanbanOverview(classId, days),
        fetchKanbanKpWeak(classId, days),
        fetchKanbanFollowups(classId),
      ]);
      return { overview, weak, followups };
    },
    enabled,
    placeholderData: keepPreviousData,
  });

export const useWeakDetails = ({ classId, days }: ClassWindow, kp: string) =>
  useFocusQuery({
    queryKey: ['class-board-point', classId, days, kp],
    queryFn: () => fetchKanbanKpWeakDetails(classId, days, kp),
  });

/**
 * The students of a class side by side. Those in another order stay until the new answer is there, also when it
 * doesn't come: each row holds every measure.
 */
export function useCompare({ classId, days }: ClassWindow, sort: CompareSort) {
  const query = useFocusQuery({
    queryKey: ['class-compare', classId, days, sort],
    queryFn: () => fetchKanbanCompare(classId, days, sort),
  });
  const [held, setHeld] = useState(query.data);
  if (query.data && query.data !== held) setHeld(query.data);
  return { ...query, data: query.data ?? held, isPlaceholderData: !query.data };
}

export const useExamHistory = (studentId: string) =>
  useFocusQuery({
    queryKey: ['student-exams', studentId],
    queryFn: () => fetchStudentExams(studentId),
  });

/** `polls` counts how often the page has asked for the digest that is being written. */
interface FollowedDigest {
  view: SummaryView;
  polls: number;
}

const digestDays = 7;

/** The digest of a student's last days, and a way to have it written anew, which is followed until it is there. */
export function useDigest(studentId: string) {
  const queryKey = ['student-digest', studentId];
  const digest = useFocusQuery({
    queryKey,
    queryFn: async (): Promise<FollowedDigest> => {
      const held = queryClient.getQueryData<FollowedDigest>(queryKey);
      const polled = held && pauseOf(held) !== null ? { ...held, polls: held.polls + 1 } : null;
      try {
        return { view: await fetchStudentSummary(studentId, digestDays), polls: polled?.polls ?? 0 };
      } catch (error) {
        // The next one may have more luck.
        if (polled) return polled;
        throw error;
      }
    },
    refetchInterval: ({ state }) => (state.data && pauseOf(state.data)) ?? false,
  });
  const writing = useMutation({
    mutationFn: () => regenerateStudentSummary(studentId, digestDays),
    onSuccess: async (view) => {
      await queryClient.cancelQueries({ queryKey });
      queryClient.setQueryData<FollowedDigest>(queryKey, { view, polls: 0 });
    },
  });
  return { digest, writing };
}

const pauseOf = ({ view, polls }: FollowedDigest) => nextPollMs(view, polls);
