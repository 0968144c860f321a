import { useQueries } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { useTranslation } from '@/i18n';
import { recordQuizResults, type Conversation, type QuizQuestion } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { queryClient } from '@/lib/query';
import { lookupNotebookEntry, updateNotebookEntry } from '@/lib/questions/client';
import { createQueue } from '@/lib/queue';
import { isCorrectAnswer } from '@/lib/quiz';
import { turnOf } from '@/pages/chat/cards';
import { questionKey } from '@/pages/chat/cards/quiz';

import type { TranscriptPage } from './Transcript';

interface QuizRecord {
  turnId: string;
  questionId: string;
  entryId: number;
  isAnswered: boolean;
  bookmarked: boolean;
}

/**
 * The answers and bookmarks of a conversation's quizzes, which the question notebook keeps. `pageLoads` counts how
 * often the page was loaded: each time it hears of them anew.
 */
export function useQuizRecords(
  chat: Pick<Conversation, 'sessionId' | 'rows' | 'live'>,
  page: TranscriptPage,
  pageLoads: number,
) {
  const { t } = useTranslation();
  const sessionId = chat.sessionId ?? '';
  const quizzes = chat.rows
    .filter(({ quizQuestions }) => quizQuestions?.length)
    .map(({ events, quizQuestions = [] }) => ({ turnId: turnOf(events), questions: quizQuestions }));
  const cacheKey = (turnId: string) => ['quiz-records', sessionId, turnId];

  const [inTurn] = useState(createQueue);
  const records = useQueries({
    // The newest is the likeliest to be read, and the line shall be free for other things.
    queries: quizzes.toReversed().map(({ turnId, questions }) => ({
      queryKey: cacheKey(turnId),
      queryFn: ({ signal }) =>
        inTurn(async () => {
          const found: QuizRecord[] = [];
          for (const [index, question] of questions.entries()) {
            // The chat was left.
            if (signal.aborted) break;
            found.push(...(await findRecord(sessionId, turnId, questionKey(question, index))));
          }
          return found;
        }),
      // From here on this screen itself makes every change.
      staleTime: Infinity,
    })),
    combine: (results) => results.flatMap(({ data }) => data ?? []),
  });

  const told = useRef({ load: 0, records: new Set<QuizRecord>() });
  useEffect(() => {
    if (told.current.load !== pageLoads) told.current = { load: pageLoads, records: new Set() };
    for (const record of records) {
      if (told.current.records.has(record)) continue;
      told.current.records.add(record);
      const { turnId, questionId, isAnswered, bookmarked } = record;
      if (isAnswered) page.current?.call('showQuizResult', turnId, questionId, true);
      page.current?.call('setBookmarkUI', turnId, questionId, bookmarked);
    }
  }, [page, pageLoads, records]);

  const keep = (record: QuizRecord) =>
    queryClient.setQueryData<QuizRecord[]>(cacheKey(record.turnId), (before = []) => [
      ...before.filter(({ questionId }) => questionId !== record.questionId),
      record,
    ]);

  /** Puts an answer on record. Where that fails, the person hears of it and can check again. */
  async function submit(turnId: string, questionId: string, answer: string) {
    // A quiz that is still being written has no row.
    const questions = quizzes.find((quiz) => quiz.turnId === turnId)?.questions ?? chat.live.get()?.quiz;
    const question = questions?.find((one, index) => questionKey(one, index) === questionId);
    if (!question) return page.current?.call('showQuizResult', turnId, questionId, false);
    try {
      await recordQuizResults(sessionId, [toResult(question, questionId, answer)], turnId);
    } catch (error) {
      page.current?.call('showQuizResult', turnId, questionId, false);
      return dialog.alert(errorText(t, error));
    }
    page.current?.call('showQuizResult', turnId, questionId, true);
    (await findRecord(sessionId, turnId, questionId)).forEach(keep);
  }

  async function bookmark(turnId: string, questionId: string, bookmarked: boolean) {
    const record = records.find((one) => one.turnId === turnId && one.questionId === questionId);
    if (!record) return;
    try {
      await updateNotebookEntry(record.entryId, { bookmarked });
      keep({ ...record, bookmarked });
    } catch (error) {
      void dialog.alert(errorText(t, error));
    }
  }

  return { submit, bookmark };
}

/** One record, or none. A question whose record can't be read shows as it came. */
async function findRecord(sessionId: string, turnId: string, questionId: string): Promise<QuizRecord[]> {
  const entry = await lookupNotebookEntry(sessionId, questionId, turnId).catch(() => null);
  if (!entry) return [];
  const { id: entryId, user_answer, bookmarked } = entry;
  return [{ turnId, questionId, entryId, isAnswered: user_answer !== '', bookmarked }];
}

const toResult = (question: QuizQuestion, question_id: string, user_answer: string) => ({
  question_id,
  question: question.question,
  question_type: question.question_type,
  options: question.options,
  user_answer,
  correct_answer: question.correct_answer,
  explanation: question.explanation,
  is_correct: isCorrectAnswer(question, user_answer),
});
