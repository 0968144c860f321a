import { useFocusQuery } from '@/lib/query';

import { listExams } from './client';

/** The person's latest papers. */
export const useExams = () => useFocusQuery({ queryKey: ['exams'], queryFn: () => listExams({ limit: 50 }) });
