import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { readDraft, useDraftAutosave } from '@/lib/drafts';
import { record, RequestError, text } from '@/lib/http';

import { overviewKey } from './queries';
import {
  getExamTask,
  saveExamProgress,
  startExamTask,
  submitExamTask,
  type ExamAnswerMap,
  type StudentExamTask,
} from './tasks';

/** A paper on the screen where it is answered. */
export interface OpenedPaper {
  task: StudentExamTask;
  /** To go on from: those that the server has, and over them those that it never got. */
  answers: ExamAnswerMap;
  /** The server doesn't have all of them yet. */
  isUnsaved: boolean;
}

export type Visit = ReturnType<typeof createVisit>;

const codeOf = (error: unknown) => (error instanceof RequestError ? error.code.trim() : '');

/** One visit to a paper. The server takes no answers to it before it has heard that the student starts. */
export function createVisit(id: number, userId: string) {
  const draftKey = `homework-${userId}-${id}`;
  let starting: Promise<StudentExamTask | null> | undefined;

  /** One that failed is sent again with whatever comes next. After the deadline there is nothing to start. */
  function start() {
    starting ??= startExamTask(id).catch((error: unknown) => {
      if (codeOf(error) === 'expired') return null;
      starting = undefined;
      throw error;
    });
    return starting;
  }

  async function read(): Promise<StudentExamTask> {
    const task = await getExamTask(id);
    if (!['assigned', 'in_progress'].includes(task.status)) return task;
    const isFirst = starting === undefined;
    try {
      const started = await start();
      if (!started) return { ...task, status: 'expired' };
      return isFirst ? started : task;
    } catch (error) {
      if (codeOf(error) === 'locked') throw error;
      return task;
    }
  }

  return {
    id,
    draftKey,
    /** Gives null once it is handed in. Waits until an earlier visit has saved what it had. */
    async open(): Promise<OpenedPaper | null> {
      const kept = Object.entries(record(await readDraft(draftKey)));
      try {
        const task = await read();
        if (['submitted', 'grading', 'graded'].includes(task.status)) return null;
        const unsaved = Object.fromEntries(kept.map(([qid, answer]) => [qid, text(answer)]));
        return { task, answers: { ...task.answers, ...unsaved }, isUnsaved: kept.length > 0 };
      } catch (error) {
        if (codeOf(error) === 'locked') return null;
        throw error;
      }
    },
    async save(answers: ExamAnswerMap) {
      await start();
      await saveExamProgress(id, answers);
    },
    async handIn(answers: ExamAnswerMap) {
      await start();
      await submitExamTask(id, answers);
    },
  };
}

/** Reads the paper anew whenever the person comes back to the app. */
export const useOpenedPaper = (visit: Visit) =>
  useQuery({ queryKey: ['exam-paper', visit.draftKey], queryFn: visit.open });

/** What the student answers, saved as they go, until they hand it in. */
export function useAttempt(visit: Visit, { task, ...opened }: OpenedPaper) {
  const queries = useQueryClient();
  const [start] = useState(opened);
  const [answers, setAnswers] = useState(start.answers);
  const [isOver, setOver] = useState(task.status === 'expired');
  const [isLocked, setLocked] = useState(false);
  const [isUnsafe, setUnsafe] = useState(false);

  const draft = useDraftAutosave<ExamAnswerMap>({
    key: visit.draftKey,
    save: async (latest) => {
      await visit.save(latest);
      setUnsafe(false);
    },
    onError: (error) => {
      const code = codeOf(error);
      if (code === 'locked') {
        draft.discard();
        setLocked(true);
      } else if (code === 'expired') {
        draft.stop();
        setOver(true);
      } else setUnsafe(true);
    },
  });
  useEffect(() => {
    if (start.isUnsaved) draft.mark(start.answers);
  }, [draft, start]);

  const handIn = useMutation({
    mutationFn: async (latest: ExamAnswerMap) => {
      draft.lock();
      try {
        await visit.handIn(latest);
      } catch (error) {
        const code = codeOf(error);
        if (code === 'late_no_answers') setOver(true);
        else draft.unlock();
        if (code !== 'locked') throw error;
      }
      draft.discard();
      void queries.invalidateQueries({ queryKey: overviewKey });
    },
  });
  const isFrozen = isOver || task.status === 'expired';
  const isHandedIn = handIn.isSuccess || isLocked;

  return {
    answers,
    answer(qid: string, value: string) {
      if (isFrozen || isHandedIn || handIn.isPending) return;
      const next = { ...answers, [qid]: value.trim() ? value : '' };
      setAnswers(next);
      draft.mark(next);
      setUnsafe(false);
      if (handIn.error) handIn.reset();
    },
    /** No answer can be changed any more. */
    isFrozen,
    freeze: () => setOver(true),
    /** The last answers are not on the server, which is tried again. */
    isUnsafe,
    handIn,
    isHandedIn,
  };
}
