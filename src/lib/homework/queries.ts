import { useMutation, useQuery } from '@tanstack/react-query';

import { queryClient, showChange, useFocusQuery } from '@/lib/query';
import { upsertExamWrongEntry } from '@/lib/questions/client';

import { getClassOverview, joinByClassCode, previewJoinClass } from './client';
import { fetchExamResult, notebookEntry, type StudentExamResult, type StudentQuestionResult } from './result';
import { fetchStudentResources, getExamTask, listExamTasks } from './tasks';

export const overviewKey = ['class-overview'];
export const tasksKey = ['exam-tasks'];

/** Several screens show it in turn: what is younger than five seconds is not asked again. */
export const useClassOverview = () =>
  useFocusQuery({ queryKey: overviewKey, queryFn: getClassOverview, staleTime: 5000 });

/** The class behind a code, as soon as the code is whole. */
export const useClassPreview = (code: string) =>
  useQuery({
    queryKey: ['class-preview', code],
    queryFn: () => previewJoinClass(code),
    enabled: code.length === 6,
    staleTime: Infinity,
  });

export function useJoinClass() {
  return useMutation({
    mutationFn: ({ code, realName }: { code: string; realName?: string }) => joinByClassCode(code, realName),
    onSuccess: (overview) => showChange(overviewKey, () => overview),
  });
}

export const usePendingTasks = () =>
  useFocusQuery({ queryKey: [...tasksKey, 'pending'], queryFn: () => listExamTasks('pending') });

export const useGrades = () =>
  useFocusQuery({ queryKey: [...tasksKey, 'history'], queryFn: () => listExamTasks('history') });

export const useStudentResources = () =>
  useFocusQuery({ queryKey: ['student-resources'], queryFn: fetchStudentResources });

/** How often the marks are asked for until the person comes back to the app. */
const patience = 90;

interface Marking {
  result: StudentExamResult;
  asked: number;
}

const resultKey = (id: number) => ['exam-result', id];

/** Asks at the server's pace until the marks are there. */
export function useExamResult(id: number) {
  return useFocusQuery<Marking>({
    queryKey: resultKey(id),
    queryFn: async () => {
      const asked = queryClient.getQueryData<Marking>(resultKey(id))?.asked ?? 0;
      return { result: await fetchExamResult(id), asked: asked + 1 };
    },
    staleTime: ({ state }) => (state.data?.result.status === 'graded' ? Infinity : 0),
    refetchInterval: ({ state }) => (state.status === 'success' && state.data ? pauseOf(state.data) : false),
  });
}

/** Milliseconds until the next question; false where the answer is final or patience has ended. */
export function pauseOf({ result: { status, retryAfter }, asked }: Marking): number | false {
  if (status === 'graded' || !retryAfter || retryAfter < 0 || asked % patience === 0) return false;
  return Math.round(retryAfter * 1000);
}

const taskQuery = (id: number) => ({
  queryKey: ['exam-task', id],
  queryFn: () => getExamTask(id),
  staleTime: Infinity,
});

/** The paper that a result belongs to. */
export const useExamTask = (id: number) => useQuery(taskQuery(id));

/** Files a question of a marked paper in the notebook. It waits for the paper, by which the notebook knows it again. */
export function useSaveQuestion(id: number) {
  return useMutation({
    mutationFn: async ({ row, index }: { row: StudentQuestionResult; index: number }) =>
      upsertExamWrongEntry(notebookEntry(await queryClient.ensureQueryData(taskQuery(id)), row, index)),
  });
}
