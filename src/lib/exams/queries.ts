import { useMutation } from '@tanstack/react-query';

import { untilMade } from '@/lib/jobs';
import { readBehind, reread, showChange, useFocusQuery } from '@/lib/query';

import { deleteExam, getExam, listExams, type ExamPage } from './client';

const listKey = ['exams'];

/** The person's latest papers. */
export const useExams = (limit = 50) =>
  useFocusQuery({ queryKey: [...listKey, limit], queryFn: () => listExams({ limit }) });

/** For whoever has made or changed a paper. */
export const examsChanged = () => readBehind(listKey);

export const useExam = (paperId: string) =>
  useFocusQuery({
    queryKey: ['exam', paperId],
    queryFn: () => getExam(paperId),
    refetchInterval: untilMade,
  });

export const useDeleteExam = () =>
  useMutation({
    mutationFn: deleteExam,
    onSuccess: (_, gone) =>
      showChange<ExamPage>(listKey, (page) => ({
        ...page,
        items: page.items.filter(({ paper_id }) => paper_id !== gone),
      })),
    onError: () => void reread(listKey),
  });
