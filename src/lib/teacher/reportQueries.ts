import { useFocusQuery } from '@/lib/query';

import {
  fetchExamOverview,
  fetchExamPerQuestion,
  fetchExamQuestionAnswers,
  fetchExamSubmissions,
} from './paperReport';
import { fetchStudentReport } from './report';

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
