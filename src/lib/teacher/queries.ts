import { useQuery } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { listExams } from '@/lib/exams/client';
import { PHONE_RE } from '@/lib/phone';
import { queryClient, together, useFocusQuery, useSettled } from '@/lib/query';

import { listAssignments } from './assignments';
import { checkPhone, listClasses, listStudents } from './client';
import { fetchReportOverview } from './overview';
import { fetchExamOverview, type ExamReportOverview } from './paperReport';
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
    query: together(classes, students),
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

export const resourcesKey = ['teacher-resources'];
export const useTeacherResources = () =>
  useFocusQuery({ queryKey: resourcesKey, queryFn: listTeacherResources });

/** How many exam papers the teacher has. */
export const usePaperTotal = () =>
  useFocusQuery({
    queryKey: ['teacher-papers'],
    queryFn: async () => (await listExams({ limit: 1 })).total ?? null,
  });

export const paperOverviewsKey = ['teacher-paper-overviews'];
const allOverviewsKey = [...paperOverviewsKey, 'all'];

/**
 * How far the students are with these papers. There may be many, and each has to be asked for: that happens a few at
 * a time, and only while the screen is in front, so that no other screen waits for them.
 */
export function usePaperOverviews(paperIds: readonly string[]) {
  useFocusEffect(useCallback(() => () => void queryClient.cancelQueries({ queryKey: allOverviewsKey }), []));
  return useFocusQuery({
    queryKey: [...allOverviewsKey, paperIds],
    queryFn: ({ signal }) => askForOverviews(paperIds, signal),
  });
}

const askedAtOnce = 2;

/** Gives those that could be had. */
async function askForOverviews(paperIds: readonly string[], signal: AbortSignal) {
  const left = [...paperIds];
  const reports: ExamReportOverview[] = [];
  async function askOn() {
    for (let paper = left.shift(); paper !== undefined && !signal.aborted; paper = left.shift()) {
      await queryClient.fetchQuery(reportOn(paper)).then(
        (report) => reports.push(report),
        () => undefined,
      );
    }
  }
  await Promise.all(Array.from({ length: askedAtOnce }, askOn));
  return reports;
}

/** Kept for a minute: whoever comes back by then goes on where the asking stopped. */
const reportOn = (paperId: string) => ({
  queryKey: [...paperOverviewsKey, 'one', paperId],
  queryFn: () => fetchExamOverview(paperId),
  staleTime: 60_000,
  gcTime: 60_000,
});

/** One of those reports, as soon as it is there. */
export const usePaperOverview = (paperId: string) => useQuery({ ...reportOn(paperId), enabled: false }).data;

/** How many of these papers someone still has to hand in. Null where no report could be had. */
export function usePendingPapers(paperIds: readonly string[]) {
  const { data: reports } = usePaperOverviews(paperIds);
  if (!reports || (paperIds.length > 0 && reports.length === 0)) return null;
  return reports.filter(({ pending }) => pending > 0).length;
}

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
