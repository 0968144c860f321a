import { useQuery } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { queryClient, reread, useFocusQuery } from '@/lib/query';

import { fetchReportOverview } from './overview';
import {
  fetchExamOverview,
  fetchExamPerQuestion,
  fetchExamQuestionAnswers,
  fetchExamSubmissions,
  type ExamReportOverview,
} from './paperReport';
import { fetchStudentReport } from './studentReport';

/** What becomes old whenever classes, students or assignments change. */
export const teacherOverviewKey = ['teacher-overview'];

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

/** Also asks anew for reports that are younger than a minute. */
export const reloadPaperOverviews = () => void reread(paperOverviewsKey);

/** Kept for a minute, so that a change of days can be taken back at once. */
export const useStudentReport = (studentId: string, days: number) =>
  useFocusQuery({
    queryKey: ['teacher-student-report', studentId, days],
    queryFn: () => fetchStudentReport(studentId, days),
    gcTime: 60_000,
  });

/** A paper, and the assignment that its report is about, if any. */
export interface PaperAsked {
  paperId: string;
  assignmentAnchorId: number | null;
}

/** The three parts of the report on a paper, which only make sense together. */
export const useExamReport = ({ paperId, ...options }: PaperAsked) =>
  useFocusQuery({
    queryKey: ['teacher-exam-report', paperId, options],
    queryFn: async () => {
      const [overview, questions, submissions] = await Promise.all([
        fetchExamOverview(paperId, options),
        fetchExamPerQuestion(paperId, options),
        fetchExamSubmissions(paperId, options),
      ]);
      return { overview, questions, submissions };
    },
  });

/** What every student wrote to one question. */
export const useQuestionAnswers = ({ paperId, ...options }: PaperAsked, questionId: string) =>
  useFocusQuery({
    queryKey: ['teacher-question-answers', paperId, options, questionId],
    queryFn: () => fetchExamQuestionAnswers(paperId, questionId, options),
  });
