/*
 * Connects the notebook's requests to React Query, so that screens share one cache for questions,
 * sets, counts and practice. The keys form a tree, which lets a change reread the whole notebook
 * or only its sets. Changes to sets are written into the cached list once the server has accepted
 * them.
 */
import { useMutation, useQuery } from '@tanstack/react-query';

import { makeOnce } from '@/lib/makeOnce';
import { reread, showChange, useDeletion, useFocusQuery, usePagedQuery } from '@/lib/query';

import {
  createCategory,
  deleteCategory,
  getQuestionBankStats,
  listCategories,
  listQuestionBankMaterials,
  listQuestionEntries,
  renameCategory,
  type QuestionCategory,
  type QuestionEntryFilter,
} from './client';
import { getPracticeQuestion, getPracticeQueue, getPracticeSummary } from './practiceClient';

/**
 * Practice keys begin with 'practice' instead, so rereading the notebook leaves a running practice
 * alone.
 */
const questionsKey = ['question-notebook'];
const categoriesKey = [...questionsKey, 'categories'];

/** Shows what the last filter found until the new one has its answer. */
export const useQuestionEntries = (filter: QuestionEntryFilter, { enabled = true } = {}) =>
  useFocusQuery({
    queryKey: [...questionsKey, 'entries', filter],
    queryFn: () => listQuestionEntries(filter),
    // Each filter has a key of its own and would otherwise start without data, emptying the list
    // at every change.
    placeholderData: (previous) => previous,
    enabled,
  });

/** The same page by page. */
export const useQuestionPages = (filter: QuestionEntryFilter) =>
  usePagedQuery({
    queryKey: [...questionsKey, 'pages', filter],
    pageSize: 60,
    rereadUpTo: 200,
    // `limit` and `offset` come after the spread, so the page wins over any that the filter holds.
    loadPage: (offset, limit) => listQuestionEntries({ ...filter, limit, offset }),
    keyOf: ({ id }) => id,
  });

export const useCategories = () => useFocusQuery({ queryKey: categoriesKey, queryFn: listCategories });

export const useQuestionBankStats = () =>
  useFocusQuery({ queryKey: [...questionsKey, 'stats'], queryFn: getQuestionBankStats });

export const useQuestionBankMaterials = () =>
  useFocusQuery({ queryKey: [...questionsKey, 'materials'], queryFn: listQuestionBankMaterials });

/** Done when whatever is on screen of the notebook shows what was changed. */
export const rereadQuestions = () => reread(questionsKey);
export const rereadCategories = () => reread(categoriesKey);

/**
 * The second function looks for a set of exactly that name in a fresh list. It gives `makeOnce` a
 * way to find a set that was made although its answer got lost.
 */
export const createCategoryOnce = makeOnce(createCategory, async (wanted) =>
  (await listCategories()).find(({ name }) => name === wanted),
);

export const useCreateCategory = () =>
  useMutation({
    mutationFn: createCategoryOnce,
    // Takes out an entry with the same id before appending, so a set that a reread has already
    // brought in does not show twice.
    onSuccess: (made) =>
      showChange<QuestionCategory[]>(categoriesKey, (all) => [
        ...all.filter(({ id }) => id !== made.id),
        made,
      ]),
  });

export const useRenameCategory = () =>
  useMutation({
    mutationFn: ({ id, name }: { id: number; name: string }) => renameCategory(id, name),
    // The rename returns nothing, so the new name is taken from what was passed in.
    onSuccess: (_, { id, name }) =>
      showChange<QuestionCategory[]>(categoriesKey, (all) =>
        all.map((category) => (category.id === id ? { ...category, name } : category)),
      ),
  });

export const useDeleteCategory = () =>
  useDeletion(categoriesKey, deleteCategory, ({ id }: QuestionCategory) => id);

export const usePracticeSummary = () =>
  useFocusQuery({ queryKey: ['practice', 'summary'], queryFn: getPracticeSummary });

/** Read once for a visit: what is practised must not change on the way. */
export const usePracticeQueue = ({ enabled }: { enabled: boolean }) =>
  useQuery({
    queryKey: ['practice', 'queue'],
    // Keeps only the ids. Each question is loaded at its turn, with the version that its review
    // has to send back.
    queryFn: async () => (await getPracticeQueue()).map(({ entry }) => entry.id),
    staleTime: Infinity,
    enabled,
  });

/** Read once when its turn comes, and anew for each further `turn`. */
export const usePracticeQuestion = (id: number | undefined, turn: string) =>
  useQuery({
    queryKey: ['practice', 'question', id, turn],
    // The 0 only satisfies the type, as `enabled` holds the request back while there is no id.
    // `turn` is in the key because a question rated `again` returns under the same id, and needs
    // its new version then.
    queryFn: () => getPracticeQuestion(id ?? 0),
    staleTime: Infinity,
    enabled: id !== undefined,
  });
