import { useQuery } from '@tanstack/react-query';

import type { Translate } from '@/i18n';
import { readDraft } from '@/lib/drafts';
import { isRefusal, list, record, RequestError } from '@/lib/http';

import {
  assembleExam,
  flattenExamQuestions,
  getExam,
  type AssembleEdit,
  type ExamPaperContent,
} from './client';

/** What can be changed in a question before the paper is composed. */
export interface EditorSlot {
  question: string;
  /** By letter; null for a question without any. */
  options: Record<string, string> | null;
  /** "easy", "medium", "hard", or empty for automatic. */
  difficulty: string;
}

/** By the number of the question. */
export type EditorDraft = Record<string, EditorSlot>;

/** The paper's id follows. A paper belongs to one person, and so does its draft. */
export const EDITOR_STORAGE_PREFIX = 'exam-editor-draft-';

export const draftFromPaper = (paper: ExamPaperContent): EditorDraft =>
  Object.fromEntries(
    flattenExamQuestions(paper).map(({ number, question, options, difficulty }) => [
      number,
      { question, options, difficulty },
    ]),
  );

/** Whether what the device has kept still fits the paper, question by question. */
export function isUsableDraft(stored: unknown, loaded: EditorDraft): stored is EditorDraft {
  const slots = record(stored);
  const numbers = Object.keys(loaded);
  return (
    Object.keys(slots).length === numbers.length &&
    numbers.every((number) => typeof record(slots[number]).question === 'string')
  );
}

/** Read once: what someone edits from then on is newer. */
export const useEditablePaper = (paperId: string) =>
  useQuery({ queryKey: ['exam-editor', paperId], queryFn: () => openPaper(paperId), staleTime: Infinity });

/** Gives null where there is nothing to edit, since the paper is composed already or has failed. */
async function openPaper(id: string): Promise<{ paper: ExamPaperContent; slots: EditorDraft } | null> {
  const { status, paper } = await getExam(id);
  if (status !== 'draft') return null;
  if (!paper?.sections.length) throw new Error('The paper is empty');
  const loaded = draftFromPaper(paper);
  const kept = await readDraft(EDITOR_STORAGE_PREFIX + id);
  return { paper, slots: isUsableDraft(kept, loaded) ? kept : loaded };
}

/** The order of the options plays no role. */
export function isSlotChanged(loaded: EditorSlot | undefined, now: EditorSlot | undefined): boolean {
  const sorted = (options: EditorSlot['options'] = null) => options && Object.entries(options).toSorted();
  const told = (slot: EditorSlot | undefined) =>
    JSON.stringify([slot?.question, slot?.difficulty, sorted(slot?.options)]);
  return told(loaded) !== told(now);
}

/** The paper as it was edited. */
export const withEdits = (paper: ExamPaperContent, slots: EditorDraft): ExamPaperContent => ({
  ...paper,
  sections: paper.sections.map((section) => ({
    ...section,
    questions: section.questions.map((question) => ({ ...question, ...slots[question.number] })),
  })),
});

/** All questions: the server finds out which were changed. */
const buildAssembleEdits = (paper: ExamPaperContent, slots: EditorDraft): AssembleEdit[] =>
  flattenExamQuestions(withEdits(paper, slots)).map(({ number, question, options, difficulty }) => ({
    number,
    question,
    options,
    difficulty,
  }));

/** Makes the final paper. Where the answer got lost, the paper itself tells whether it is composed. */
export async function composePaper(id: string, paper: ExamPaperContent, slots: EditorDraft): Promise<void> {
  try {
    await assembleExam(id, buildAssembleEdits(paper, slots));
  } catch (error) {
    if (error instanceof RequestError && error.status === 409) return;
    if (isRefusal(error)) throw error;
    const { status } = await getExam(id).catch(() => {
      throw new RequestError('Nobody knows whether the paper is composed', { status: 0, code: 'unheard' });
    });
    if (status === 'draft') throw error;
  }
}

export function composeErrorText(t: Translate, error: unknown): string {
  if (!(error instanceof RequestError)) return t('exam.editor.compose_failed');
  switch (error.code) {
    case 'reanswer_failed': {
      const numbers = list(error.detail.numbers);
      return t('exam.editor.err_reanswer', { numbers: numbers.join('、'), count: numbers.length });
    }
    case 'reanswer_unavailable':
      return t('exam.editor.err_unavailable');
    case 'assemble_invalid':
      return t('exam.editor.err_invalid');
    case 'unheard':
      return t('exam.editor.err_unheard');
    default:
      return t('exam.editor.compose_failed');
  }
}
