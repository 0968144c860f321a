/*
 * Talks to the server about the question notebook: its questions, the sets they are filed in, its
 * counts and its materials. What comes in is rebuilt field by field from unknown JSON, so the rest
 * of the app can rely on the types here, and what goes out is reduced to the fields the server is
 * meant to see. Reads return the rebuilt values, while most writes return nothing, and the caller
 * has to read again or change its own copy. Failed requests reject; only the lookup of a single
 * question turns one kind of failure into a value.
 */
import { answerText, optionTexts } from '@/lib/chat';
import { isNotFound, list, number, record, requestJson, segment, send, text } from '@/lib/http';

/** A question that the person met, with their answer. */
export interface QuestionEntry {
  id: number;
  /** Like the explanation, Markdown with formulas. */
  question: string;
  /** By letter; empty for open questions. */
  options: Record<string, string>;
  /** For a choice question, the option's letter or its text. */
  correct_answer: string;
  /**
   * Goes through the same conversion as the correct answer, so the two can be compared as texts.
   */
  user_answer: string;
  /**
   * False also where the server sends neither true nor 1.
   */
  is_correct: boolean;
  explanation: string;
  difficulty: string;
  /**
   * Kept as the server names it; the labels sort out the spellings and show unknown types in
   * words.
   */
  question_type: string;
  source: string;
  score_trend: string;
  /** Marked as mastered. */
  resolved: boolean;
  bookmarked: boolean;
  /**
   * Built by `toCategory`, so an `entry_count` is there at run time as well. The type hides it, as
   * the count belongs to the list of sets.
   */
  categories: Pick<QuestionCategory, 'id' | 'name'>[];
  practice: { is_mistake: boolean };
  /** The chat in which it came up, and the one that asked further; empty where there is none. */
  session_id: string;
  session_title: string;
  followup_session_id: string;
  /** Unix seconds. */
  created_at: number;
  /** The AI's verdict on a free answer, in Markdown. */
  ai_judgment: string;
}

/** A set, on screen. */
export interface QuestionCategory {
  id: number;
  name: string;
  entry_count: number;
}

export interface QuestionBankStats {
  total: number;
  wrong: number;
  unresolved: number;
  bookmarked: number;
  uncategorized: number;
}

export interface QuestionBankMaterial {
  material_id: string;
  material_title: string;
}

export interface QuestionEntryPage {
  items: QuestionEntry[];
  /** How many match the filter on the server. */
  total: number;
}

/** What is missing, and every empty text, filters nothing. */
export interface QuestionEntryFilter {
  category_id?: number;
  mistakes_only?: boolean;
  /**
   * Only true filters. False is the same as leaving it out, unlike `bookmarked`, `is_correct` and
   * `resolved`, where false is sent as a condition of its own.
   */
  uncategorized?: boolean;
  bookmarked?: boolean;
  is_correct?: boolean;
  source?: string;
  material_id?: string;
  section_id?: string;
  assessment_type?: string;
  result?: string;
  mastery_path_id?: string;
  knowledge_point_id?: string;
  /**
   * Together with `is_correct: false` this makes up the bank's unresolved scope.
   */
  resolved?: boolean;
  score_trend?: string;
  search?: string;
  sort?: 'recent' | 'oldest';
  limit?: number;
  /**
   * Counts questions, not pages: with a limit of 60 the second page starts at 60.
   */
  offset?: number;
}

/** A question of an exam, on its way into the notebook. */
export interface ExamWrongEntry {
  /** The exam it comes from. With `question_id` it tells one question from another. */
  origin_ref: string;
  question_id: string;
  question: string;
  is_correct: boolean;
  question_type?: string;
  options?: Record<string, string>;
  correct_answer?: string;
  explanation?: string;
  user_answer?: string;
  result?: string;
  material_title?: string;
}

/**
 * The practice client writes out this same prefix in a constant of its own, so a change has to be
 * made in both.
 */
const path = '/api/question-notebook';
const entryPath = (id: number) => `${path}/entries/${segment(id)}`;
const categoryPath = (id: number) => `${path}/categories/${segment(id)}`;

export async function listQuestionEntries(filter: QuestionEntryFilter = {}): Promise<QuestionEntryPage> {
  const page = record(await requestJson(`${path}/entries`, { query: toQuery(filter) }));
  const items = list(page.items).map(toQuestionEntry);
  // `total` may be far larger than the page, as it counts all matches. The length of the page is
  // handed over as the fallback for an answer without a total.
  return { items, total: number(page.total, items.length) };
}

/** `null` where the notebook doesn't hold the question. */
export async function lookupNotebookEntry(
  sessionId: string,
  questionId: string,
  turnId?: string,
): Promise<QuestionEntry | null> {
  // With `missing_ok` the server can answer an unknown question with nothing instead of a 404. A
  // `turnId` that is not given stays undefined and does not reach the address.
  const query = { session_id: sessionId, question_id: questionId, missing_ok: true, turn_id: turnId };
  try {
    const entry = await requestJson(`${path}/entries/lookup/by-question`, { query });
    return entry ? toQuestionEntry(entry) : null;
  } catch (error) {
    // Only a 404 means that the question isn't there. Anything else is passed on, or a server
    // error would look like a question that was never kept.
    if (isNotFound(error)) return null;
    throw error;
  }
}

/**
 * Writes a question or updates the one with the same `origin_ref` and `question_id`. Each call
 * sends the full set of fields, with '' or {} for what is not given, so a second call with fewer
 * fields sends blanks and not the earlier values.
 */
export async function upsertExamWrongEntry(entry: ExamWrongEntry): Promise<void> {
  const body = {
    origin_type: 'document_analysis',
    source: 'keen_question',
    origin_ref: entry.origin_ref,
    question_id: entry.question_id,
    question: entry.question,
    question_type: entry.question_type ?? '',
    options: entry.options ?? {},
    correct_answer: entry.correct_answer ?? '',
    explanation: entry.explanation ?? '',
    user_answer: entry.user_answer ?? '',
    is_correct: entry.is_correct,
    result: entry.result ?? '',
    material_title: entry.material_title ?? '',
  };
  // `send` is enough, as nothing is read from the answer; an empty one counts as success.
  await send(`${path}/entries/upsert`, { body });
}

export async function updateNotebookEntry(
  id: number,
  patch: Partial<Pick<QuestionEntry, 'bookmarked' | 'resolved'>>,
): Promise<void> {
  // Only the marks in `patch` are sent: { bookmarked: true } says nothing about `resolved`.
  await send(entryPath(id), { method: 'PATCH', body: patch });
}

export async function deleteNotebookEntry(id: number): Promise<void> {
  await send(entryPath(id), { method: 'DELETE' });
}

export async function addEntryToCategory(entryId: number, categoryId: number): Promise<void> {
  // Adding names the set in the body, while removing names it in the path.
  await send(`${entryPath(entryId)}/categories`, { body: { category_id: categoryId } });
}

export async function removeEntryFromCategory(entryId: number, categoryId: number): Promise<void> {
  await send(`${entryPath(entryId)}/categories/${segment(categoryId)}`, { method: 'DELETE' });
}

/** Files many entries at once, or takes them out again where `link` is false. */
export async function bulkLinkEntriesToCategory(
  entryIds: number[],
  categoryId: number,
  link = true,
): Promise<void> {
  // The server's names for the arguments. `link` is sent even when true, so one address serves
  // both directions.
  const body = { entry_ids: entryIds, category_id: categoryId, link };
  await send(`${path}/entries/categories/bulk`, { body });
}

export async function getQuestionBankStats(): Promise<QuestionBankStats> {
  const stats = record(await requestJson(`${path}/stats`));
  return {
    total: number(stats.total),
    wrong: number(stats.wrong),
    unresolved: number(stats.unresolved),
    bookmarked: number(stats.bookmarked),
    uncategorized: number(stats.uncategorized),
  };
}

export async function listQuestionBankMaterials(): Promise<QuestionBankMaterial[]> {
  return list(await requestJson(`${path}/materials`)).map((value) => {
    const material = record(value);
    return { material_id: text(material.material_id), material_title: text(material.material_title) };
  });
}

export async function listCategories(): Promise<QuestionCategory[]> {
  return list(await requestJson(`${path}/categories`)).map(toCategory);
}

/**
 * Unlike the other writes it needs the answer, because the new id is known only to the server.
 */
export async function createCategory(name: string): Promise<QuestionCategory> {
  const category = toCategory(await requestJson(`${path}/categories`, { body: { name } }));
  // Callers file questions under this id and add the set to the list on screen, so a set without
  // an id must not get that far. An id of 0 counts as none.
  if (!category.id) throw new Error('The answer does not name the new set');
  return category;
}

export async function renameCategory(id: number, name: string): Promise<void> {
  await send(categoryPath(id), { method: 'PATCH', body: { name } });
}

export async function deleteCategory(id: number): Promise<void> {
  await send(categoryPath(id), { method: 'DELETE' });
}

/**
 * Turns a filter into query values, where undefined means left out. Empty texts and a false
 * `mistakes_only` or `uncategorized` become undefined through `||`. The other flags, `limit` and
 * `offset` are passed as they are, since `||` would also drop a meaningful false or 0. So {
 * uncategorized: false, search: '', resolved: false, offset: 0 } leaves `resolved=false&offset=0`.
 * The order of the keys here is the order in the address, and a new filter field has no effect
 * until it is listed.
 */
function toQuery(filter: QuestionEntryFilter) {
  return {
    category_id: filter.category_id,
    mistakes_only: filter.mistakes_only || undefined,
    uncategorized: filter.uncategorized || undefined,
    bookmarked: filter.bookmarked,
    is_correct: filter.is_correct,
    source: filter.source || undefined,
    material_id: filter.material_id || undefined,
    section_id: filter.section_id || undefined,
    assessment_type: filter.assessment_type || undefined,
    result: filter.result || undefined,
    mastery_path_id: filter.mastery_path_id || undefined,
    knowledge_point_id: filter.knowledge_point_id || undefined,
    resolved: filter.resolved,
    score_trend: filter.score_trend || undefined,
    search: filter.search || undefined,
    sort: filter.sort,
    limit: filter.limit,
    offset: filter.offset,
  };
}

/**
 * Shared with the practice client, whose questions hold an entry of the same shape. Marks are
 * compared strictly: true and 1 count, while '1' or 'true' give false. `practice` goes through
 * `record` of its own before its mark is read.
 */
export function toQuestionEntry(value: unknown): QuestionEntry {
  const entry = record(value);
  return {
    id: number(entry.id),
    question: text(entry.question),
    options: optionTexts(record(entry.options)),
    correct_answer: answerText(entry.correct_answer),
    user_answer: answerText(entry.user_answer),
    is_correct: isTrue(entry.is_correct),
    explanation: text(entry.explanation),
    difficulty: text(entry.difficulty),
    question_type: text(entry.question_type),
    source: text(entry.source),
    score_trend: text(entry.score_trend),
    resolved: isTrue(entry.resolved),
    bookmarked: isTrue(entry.bookmarked),
    categories: list(entry.categories).map(toCategory),
    practice: { is_mistake: isTrue(record(entry.practice).is_mistake) },
    session_id: text(entry.session_id),
    session_title: text(entry.session_title),
    followup_session_id: text(entry.followup_session_id),
    created_at: number(entry.created_at),
    ai_judgment: text(entry.ai_judgment),
  };
}

/** Some marks come as 0 and 1. */
const isTrue = (value: unknown) => value === true || value === 1;

/**
 * Serves the list of sets, a newly made set and the sets named within a question.
 */
function toCategory(value: unknown): QuestionCategory {
  const category = record(value);
  return {
    id: number(category.id),
    name: text(category.name),
    entry_count: number(category.entry_count),
  };
}
