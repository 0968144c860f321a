import { useState } from 'react';

import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';

import {
  buildQuestionBankFilter,
  DEFAULT_SCOPE,
  noFilters,
  type QuestionBankScope,
  type QuestionSort,
  type ReviewFilters,
} from './bank';
import {
  addEntryToCategory,
  bulkLinkEntriesToCategory,
  deleteNotebookEntry,
  listCategories,
  removeEntryFromCategory,
  updateNotebookEntry,
  type QuestionEntry,
} from './client';
import {
  createCategoryOnce,
  rereadCategories,
  rereadQuestions,
  useCategories,
  useQuestionBankMaterials,
  useQuestionBankStats,
  useQuestionPages,
} from './queries';

interface QuestionBankOptions {
  /** Where it begins. */
  initialScope?: QuestionBankScope;
  /** Shows only the questions of this learning path. */
  masteryPathId?: string;
}

/** The question bank on its screen: what is shown of it, what is selected, and all that can be done with it. */
export function useQuestionBank({ initialScope = DEFAULT_SCOPE, masteryPathId }: QuestionBankOptions = {}) {
  const { t } = useTranslation();
  const [chosenScope, chooseScope] = useState(initialScope);
  const [reviewFilters, chooseFilters] = useState(noFilters);
  const [sort, chooseSort] = useState<QuestionSort>('recent');
  const [search, setSearch] = useState('');
  const [selected, setSelected] = useState<readonly number[]>([]);
  const [pendingIds, setPendingIds] = useState<readonly number[]>([]);
  const [opError, setOpError] = useState('');

  const categories = useCategories();
  const stats = useQuestionBankStats().data;
  const materials = useQuestionBankMaterials().data;

  // A set may be deleted while its questions are on screen.
  const isGone =
    chosenScope.kind === 'category' && categories.data?.every(({ id }) => id !== chosenScope.categoryId);
  const scope = isGone ? DEFAULT_SCOPE : chosenScope;
  const entries = useQuestionPages(
    buildQuestionBankFilter(scope, search, sort, reviewFilters, masteryPathId),
  );
  const { changeItem } = entries;

  const loadedIds = new Set(entries.items?.map(({ id }) => id));
  const selectedIds = selected.filter((id) => loadedIds.has(id));

  /** Shows other questions, of which none is selected yet. */
  const show = (change: () => void) => {
    setSelected([]);
    change();
  };

  /** Done when the server has made the change. Until the questions are read anew, no other begins with these. */
  const change = (ids: readonly number[], steps: () => Promise<void>): Promise<void> => {
    setPendingIds((before) => [...before, ...ids]);
    const done = steps();
    void done
      .then(rereadQuestions, () => undefined)
      .finally(() => setPendingIds((before) => before.filter((id) => !ids.includes(id))));
    return done;
  };

  /** Gives false where it failed, and says why in `opError`. */
  const attempt = (ids: readonly number[], steps: () => Promise<void>): Promise<boolean> =>
    change(ids, steps).then(
      () => true,
      (error: unknown) => {
        setOpError(errorText(t, error));
        return false;
      },
    );

  const mark = (entry: QuestionEntry, marks: Partial<Pick<QuestionEntry, 'bookmarked' | 'resolved'>>) =>
    attempt([entry.id], async () => {
      await updateNotebookEntry(entry.id, marks);
      changeItem(entry.id, (item) => ({ ...item, ...marks }));
    });

  const isNarrowed =
    search !== '' || Object.values(reviewFilters).some(Boolean) || !['all', 'category'].includes(scope.kind);

  return {
    entries,
    search,
    /** There may be questions that are not shown. */
    isNarrowed,
    categories,
    stats,
    materials,
    scope,
    reviewFilters,
    sort,
    selectedIds,
    /** Questions with a change on its way. */
    pendingIds,
    opError,

    /** Chosen again, it is read anew. */
    setScope: (next: QuestionBankScope) => {
      if (next.kind === scope.kind && next.kind !== 'category') void rereadQuestions();
      show(() => chooseScope(next));
    },
    setReviewFilters: (next: ReviewFilters) => show(() => chooseFilters(next)),
    setSort: (next: QuestionSort) => show(() => chooseSort(next)),
    setSearch,
    refresh: rereadQuestions,

    toggleSelected: (id: number) =>
      setSelected((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id])),
    /** Of those that are loaded. */
    selectAll: () => setSelected([...loadedIds]),
    clearSelection: () => setSelected([]),
    dismissOpError: () => setOpError(''),

    toggleBookmark: (entry: QuestionEntry) => mark(entry, { bookmarked: !entry.bookmarked }),
    toggleResolved: (entry: QuestionEntry) => mark(entry, { resolved: !entry.resolved }),
    /** Throws where it failed, for the question that comes before it. */
    removeEntry: ({ id }: QuestionEntry) =>
      change([id], async () => {
        await deleteNotebookEntry(id);
        changeItem(id, () => null);
      }),
    fileEntries: (ids: readonly number[], categoryId: number) =>
      attempt(ids, () => link(ids, categoryId, true)),
    unfileEntries: (ids: readonly number[], categoryId: number) =>
      attempt(ids, () => link(ids, categoryId, false)),
    /** Files into the set of that name, which is made where there is none. */
    fileIntoNewCategory: (ids: readonly number[], name: string) =>
      attempt(ids, async () => {
        const known = (categories.data ?? (await listCategories())).find(
          (category) => category.name === name,
        );
        // Where filing fails after this, the next attempt has to find the set.
        const { id } = known ?? (await createCategoryOnce(name).finally(rereadCategories));
        await link(ids, id, true);
      }),
  };
}

async function link(ids: readonly number[], categoryId: number, isFiled: boolean) {
  const [first] = ids;
  if (first === undefined) return;
  if (ids.length > 1) await bulkLinkEntriesToCategory([...ids], categoryId, isFiled);
  else await (isFiled ? addEntryToCategory : removeEntryFromCategory)(first, categoryId);
}
