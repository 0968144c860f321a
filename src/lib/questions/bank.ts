import type { QuestionEntry, QuestionEntryFilter } from './client';

/** The parts that every question bank has, in the order in which a person chooses among them. */
export const scopeKinds = ['all', 'wrong', 'unresolved', 'uncategorized', 'bookmarked'] as const;
type ScopeKind = (typeof scopeKinds)[number];

/** Which part of the question bank is shown: one of these, or a set. */
export type QuestionBankScope = { kind: ScopeKind } | { kind: 'category'; categoryId: number };

export const DEFAULT_SCOPE: QuestionBankScope = { kind: 'all' };

/** Narrows every scope further. An empty text is off. */
export interface ReviewFilters {
  source: string;
  materialId: string;
  scoreTrend: string;
}

export const noFilters: ReviewFilters = { source: '', materialId: '', scoreTrend: '' };

export type QuestionSort = 'recent' | 'oldest';

/** The scope that an address names; all questions where it names none. */
export function scopeNamed(name: string | undefined): QuestionBankScope {
  return { kind: scopeKinds.find((kind) => kind === name) ?? 'all' };
}

const scopeFilters: Record<ScopeKind, QuestionEntryFilter> = {
  all: {},
  wrong: { is_correct: false },
  unresolved: { is_correct: false, resolved: false },
  uncategorized: { uncategorized: true },
  bookmarked: { bookmarked: true },
};

/** What the server is asked for. */
export function buildQuestionBankFilter(
  scope: QuestionBankScope,
  search: string,
  sort: QuestionSort,
  { source, materialId, scoreTrend }: ReviewFilters = noFilters,
  masteryPathId = '',
): QuestionEntryFilter {
  return {
    ...(scope.kind === 'category' ? { category_id: scope.categoryId } : scopeFilters[scope.kind]),
    source,
    material_id: materialId,
    score_trend: scoreTrend,
    mastery_path_id: masteryPathId,
    search,
    sort,
  };
}

/** Answered wrongly, or counted as a mistake since. */
export const isUnderReview = ({ is_correct, practice }: QuestionEntry) => !is_correct || practice.is_mistake;
