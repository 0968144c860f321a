import { keepPreviousData } from '@tanstack/react-query';
import { useState } from 'react';

import { useFocusQuery } from '@/lib/query';

import {
  fetchKanbanFollowups,
  fetchKanbanKpWeak,
  fetchKanbanKpWeakDetails,
  fetchKanbanOverview,
} from './classBoard';
import { fetchKanbanCompare, type CompareSort } from './compare';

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
