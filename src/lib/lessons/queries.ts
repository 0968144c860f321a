/*
 * Hooks that read and delete lessons.
 */
import { untilMade } from '@/lib/jobs';
import { useDeletion, useFocusQuery } from '@/lib/query';

import { deleteLesson, getLesson, listLessons, type VideoLesson } from './client';

/**
 * Query keys match by their beginning, so this one also covers the lists beside a lesson, but not
 * a single lesson's key.
 */
const listKey = ['lessons'];
const lessonKey = (id: string) => ['lesson', id];

export const useLessons = () =>
  useFocusQuery({ queryKey: listKey, queryFn: () => listLessons({ limit: 50 }) });

export const useLesson = (id: string) =>
  useFocusQuery({
    queryKey: lessonKey(id),
    queryFn: () => getLesson(id),
    refetchInterval: untilMade,
  });

/** Others to go on with. */
export const useOtherLessons = (id: string) =>
  useFocusQuery({
    queryKey: [...listKey, 'beside', id],
    queryFn: async () => {
      // One more than is shown, since the open lesson may be among them. Unfinished ones can leave
      // fewer than 8.
      const lessons = await listLessons({ limit: 9 });
      return lessons.filter(({ lesson_id, status }) => status === 'ready' && lesson_id !== id).slice(0, 8);
    },
  });

export const useDeleteLesson = () =>
  useDeletion(listKey, deleteLesson, ({ lesson_id }: VideoLesson) => lesson_id);
