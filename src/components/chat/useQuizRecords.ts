import { useQueries, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { useTranslation } from '@/i18n';
import type { ChatMessageView, Conversation, QuizQuestion } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { lookupNotebookEntry, updateNotebookEntry } from '@/lib/questions/client';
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
export function useQuizRecords(chat: Conversation, page: TranscriptPage, pageLoads: number) {
  const { t } = useTranslation();
  const queries = useQueryClient();
  const { sessionId } = chat;

  const records = useQueries({
    queries: chat.rows
      .filter(({ id, quizQuestions }) => id > 0 && quizQuestions?.length)
      .map((row) => ({
        queryKey: ['quiz-records', sessionId, turnOf(row.events)],
        queryFn: () => findRecords(sessionId ?? '', row),
        enabled: sessionId !== null,
      })),
    combine: (results) => results.flatMap(({ data }) => data ?? []),
  });

  useEffect(() => {
    for (const { turnId, questionId, isAnswered, bookmarked } of records) {
      if (isAnswered) page.current?.call('showQuizResult', turnId, questionId, true);
      page.current?.call('setBookmarkUI', turnId, questionId, bookmarked);
    }
  }, [page, pageLoads, records]);

  /** Puts an answer on record. Where that fails, the person hears of it and can check again. */
  async function submit(rowId: number, questionId: string, answer: string) {
    const row = chat.rows.find(({ id }) => id === rowId);
    // A quiz that is still being written has no row.
    const live = chat.live.get();
    const questions = row?.quizQuestions ?? live?.quiz ?? [];
    const turnId = turnOf([...(row?.events ?? live?.events ?? [])]);
    const question = questions.find((candidate, index) => questionKey(candidate, index) === questionId);
    if (!question) return;
    let isRecorded = true;
    try {
      await chat.recordQuizAnswers(rowId, [toResult(question, questionId, answer)]);
      void queries.invalidateQueries({ queryKey: ['quiz-records', sessionId, turnId] });
    } catch (error) {
      isRecorded = false;
      void dialog.alert(errorText(t, error));
    }
    page.current?.call('showQuizResult', turnId, questionId, isRecorded);
  }

  async function bookmark(turnId: string, questionId: string, bookmarked: boolean) {
    const entry = records.find((record) => record.turnId === turnId && record.questionId === questionId);
    if (!entry) return;
    try {
      await updateNotebookEntry(entry.entryId, { bookmarked });
      page.current?.call('setBookmarkUI', turnId, questionId, bookmarked);
    } catch (error) {
      void dialog.alert(errorText(t, error));
    }
  }

  return { submit, bookmark };
}

async function findRecords(sessionId: string, row: ChatMessageView): Promise<QuizRecord[]> {
  const turnId = turnOf(row.events);
  const found = await Promise.all(
    (row.quizQuestions ?? []).map(async (question, index) => {
      const questionId = questionKey(question, index);
      const entry = await lookupNotebookEntry(sessionId, questionId, turnId).catch(() => null);
      if (!entry) return [];
      const { id: entryId, user_answer, bookmarked } = entry;
      return [{ turnId, questionId, entryId, isAnswered: user_answer !== '', bookmarked }];
    }),
  );
  return found.flat();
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
