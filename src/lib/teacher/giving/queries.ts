import { listExams } from '@/lib/exams/client';
import { queryClient, readBehind, reread, useFocusQuery } from '@/lib/query';
import { studentsKey } from '@/lib/teacher/classes/queries';
import { paperOverviewsKey, teacherOverviewKey } from '@/lib/teacher/reports/queries';

import { listAssignments, revokeAssignment, type AssignmentRow } from './assignments';
import { listTeacherResources } from './resources';

const assignmentsKey = ['teacher-assignments'];

/** What one student was given, or all of them. */
export const useAssignments = (studentId = '') =>
  useFocusQuery({ queryKey: [...assignmentsKey, studentId], queryFn: () => listAssignments(studentId) });

const resourcesKey = ['teacher-resources'];
export const useTeacherResources = () =>
  useFocusQuery({ queryKey: resourcesKey, queryFn: listTeacherResources });

/** How many exam papers the teacher has. */
export const usePaperTotal = () =>
  useFocusQuery({
    queryKey: ['teacher-papers'],
    queryFn: async () => (await listExams({ limit: 1 })).total ?? null,
  });

/** What changes for a teacher when students are given something, or when some of it was taken back. */
export function reloadGiven(taken: readonly number[] = []) {
  void reread(resourcesKey, paperOverviewsKey, teacherOverviewKey);
  readBehind(studentsKey);
  readBehind(assignmentsKey);
  queryClient.setQueriesData<AssignmentRow[]>({ queryKey: assignmentsKey }, (rows) =>
    rows?.filter(({ id }) => !taken.includes(id)),
  );
}

/** Takes back one after the other. Gives those that failed, and why the last of them did. */
export async function revokeAll(ids: readonly number[]) {
  const failed: number[] = [];
  let error: unknown;
  for (const id of ids) {
    try {
      await revokeAssignment(id);
    } catch (reason) {
      failed.push(id);
      error = reason;
    }
  }
  reloadGiven(ids.filter((id) => !failed.includes(id)));
  return { failed, error };
}
