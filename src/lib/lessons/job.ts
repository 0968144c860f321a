/*
 * Describes lessons as a kind of job, reading at most five and renaming `lesson_id` to `id`.
 */
import { stageProgress, type JobKind } from '@/lib/jobs';

import { listLessons } from './client';

export const lessonJob: JobKind = {
  capability: 'video_lesson',
  progressIn: stageProgress,
  idField: 'lesson_id',
  latest: async () =>
    (await listLessons({ limit: 5 })).map(({ lesson_id, ...lesson }) => ({ id: lesson_id, ...lesson })),
};
