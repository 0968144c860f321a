import { useQuery } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { listExams } from '@/lib/exams/client';
import { PHONE_RE } from '@/lib/phone';
import { queryClient, useFocusQuery, useSettled } from '@/lib/query';

import { listAssignments } from './assignments';
import { checkPhone, listClasses, listStudents } from './client';
import { fetchReportOverview } from './overview';
import { fetchExamOverview } from './paperReport';
import { listTeacherResources } from './resources';

export const classesKey = ['teacher-classes'];
export const studentsKey = ['teacher-students'];
export const assignmentsKey = ['teacher-assignments'];
/** What becomes old whenever classes, students or assignments change. */
export const teacherOverviewKey = ['teacher-overview'];

export const useClasses = () => useFocusQuery({ queryKey: classesKey, queryFn: listClasses });
export const useStudents = () => useFocusQuery({ queryKey: studentsKey, queryFn: listStudents });

const none: readonly never[] = [];

/** All that the roster shows. `active` is who learned in the last seven days. */
export function useRoster() {
  const classes = useClasses();
  const students = useStudents();
  const { data: overview } = useReportOverview({ days: 7 });
  return {
    /** Both lists as one. */
    query: {
      data: classes.data && students.data,
      error: classes.error ?? students.error,
      isFetching: classes.isFetching || students.isFetching,
      refetch: () => Promise.all([classes.refetch(), students.refetch()]),
    },
    classes: classes.data ?? none,
    students: students.data ?? none,
    active:
      overview &&
      new Set(overview.filter(({ active_days }) => active_days > 0).map(({ user_id }) => user_id)),
  };
}

/** What one student was given, or all of them. */
export const useAssignments = (studentId = '') =>
  useFocusQuery({ queryKey: [...assignmentsKey, studentId], queryFn: () => listAssignments(studentId) });

export const useTeacherResources = () =>
  useFocusQuery({ queryKey: ['teacher-resources'], queryFn: listTeacherResources });

/** How many exam papers the teacher has. */
export const usePaperTotal = () =>
  useFocusQuery({
    queryKey: ['teacher-papers'],
    queryFn: async () => (await listExams({ limit: 1 })).total ?? null,
  });

const pendingKey = ['teacher-pending-papers'];

/**
 * How many of these papers someone still has to hand in. There may be many, and each has to be asked for: that
 * happens a few at a time, and only while the screen is in front, so that no other screen waits for them.
 */
export function usePendingPapers(paperIds: readonly string[]) {
  useFocusEffect(useCallback(() => () => void queryClient.cancelQueries({ queryKey: pendingKey }), []));
  return useFocusQuery({
    queryKey: [...pendingKey, paperIds],
    queryFn: ({ signal }) => countPending(paperIds, signal),
  });
}

const askedAtOnce = 2;

/** Null where no report could be had. */
async function countPending(paperIds: readonly string[], signal: AbortSignal): Promise<number | null> {
  const left = [...paperIds];
  const counts: number[] = [];
  async function askOn() {
    for (let paper = left.shift(); paper !== undefined && !signal.aborted; paper = left.shift()) {
      await queryClient.fetchQuery(pendingIn(paper)).then(
        (pending) => counts.push(pending),
        () => undefined,
      );
    }
  }
  await Promise.all(Array.from({ length: askedAtOnce }, askOn));
  return counts.length || !paperIds.length ? counts.filter((pending) => pending > 0).length : null;
}

/** Kept for a minute: whoever comes back by then goes on where the counting stopped. */
const pendingIn = (paperId: string) => ({
  queryKey: ['teacher-paper-pending', paperId],
  queryFn: async () => (await fetchExamOverview(paperId)).pending,
  staleTime: 60_000,
  gcTime: 60_000,
});

/** Several screens show it in turn: what is younger than a minute is not asked again, unless it must be new. */
export const useReportOverview = ({
  days,
  enabled,
  maxAge = 60_000,
}: {
  days: number;
  enabled?: boolean;
  maxAge?: number;
}) =>
  useFocusQuery({
    queryKey: [...teacherOverviewKey, days],
    queryFn: () => fetchReportOverview(days),
    enabled,
    staleTime: maxAge,
    gcTime: 60_000,
  });

export const phoneKey = (phone: string) => ['student-phone', phone];

/** What adding a student by this number would do, asked once the number is typed. */
export function usePhoneStatus(phone: string) {
  const settled = useSettled(phone, 500);
  return useQuery({
    queryKey: phoneKey(phone),
    queryFn: () => checkPhone(phone),
    enabled: PHONE_RE.test(phone) && settled === phone,
    staleTime: Infinity,
  });
}
