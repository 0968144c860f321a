import { countedProgress, type JobKind } from '@/lib/jobs';

import { getExam, listExams } from './client';

export const examJob: JobKind = {
  capability: 'exam_paper',
  progressIn: countedProgress,
  idField: 'paper_id',
  needsId: true,
  async latest() {
    const { items } = await listExams({ limit: 5 });
    // Only the papers themselves tell their turn.
    return Promise.all(
      items.map(async ({ paper_id: id, status, created_at }) => {
        const { turn_id, error } = status === 'generating' ? await getExam(id) : { turn_id: '', error: '' };
        return { id, status, turn_id, error, created_at };
      }),
    );
  },
};
