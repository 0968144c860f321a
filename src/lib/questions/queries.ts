import { useFocusQuery } from '@/lib/query';

import { listQuestionEntries, type QuestionEntryFilter } from './client';

const questionsKey = ['question-notebook'];

/** Shows what the last filter found until the new one has its answer. */
export const useQuestionEntries = (filter: QuestionEntryFilter, { enabled = true } = {}) =>
  useFocusQuery({
    queryKey: [...questionsKey, 'entries', filter],
    queryFn: () => listQuestionEntries(filter),
    placeholderData: (previous) => previous,
    enabled,
  });
