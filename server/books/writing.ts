import type { TextPair } from '../requests';
import { bookBlock, chapterBlocks, type Block } from './blocks';

export interface Book {
  id: string;
  title: string;
  description: string;
  user_intent: string;
  /** Of its texts. */
  language: string;
  status: string;
  emoji: string;
  created_at: number;
  updated_at: number;
  proposal: Record<string, unknown> | null;
  spine: { chapters: Chapter[] } | null;
  pages: Page[];
  progress: { current_page_id: string | null; visited_page_ids: string[] };
  generation: { interrupted: boolean; can_resume: boolean };
  health: {
    kb_drift: {
      has_drift: boolean;
      new_kbs: string[];
      removed_kbs: string[];
      changed_kbs: string[];
      stale_page_ids: string[];
    };
    log_health: { error_entries: number; block_failures: number; repeated_failures: string[] };
  };
}

interface Chapter {
  id: string;
  title: string;
  summary: string;
  content_type: string;
  learning_objectives: string[] | string;
  order?: number;
  /** Where it is written, once that has begun. */
  page_id?: string;
}

export interface Page {
  id: string;
  title: string;
  status: string;
  blocks: Block[];
  updated_at: number;
}

export const now = () => Date.now() / 1000;

export const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms).unref());

export const say = ({ language }: Book, [en, zh]: TextPair) => (language === 'en' ? en : zh);

/** What someone asked for decides how it goes: a few words make it slow, or make it fail the first time. */
const asks = ({ user_intent }: Book, ...words: string[]) =>
  words.some((word) => user_intent.toLowerCase().includes(word));

function turn(book: Book, status: string) {
  book.status = status;
  book.updated_at = now();
}

/** "proposal", "spine_generating", "spine" and "spine_ready", or "error" where the wish says "fail". */
export async function writeOutline(book: Book) {
  const isFirstTry = book.status !== 'error';
  turn(book, 'proposal');
  await pause(1500);
  turn(book, 'spine_generating');
  await pause(asks(book, 'slow', '慢') ? 600_000 : 3000);
  if (isFirstTry && asks(book, 'fail', '失败')) return turn(book, 'error');
  book.spine = { chapters: outline(book) };
  turn(book, 'spine');
  await pause(500);
  turn(book, 'spine_ready');
}

/** Page by page up to "ready". It stops after the second page, once, where the wish says "stop". */
export async function writePages(book: Book) {
  const mayStop = asks(book, 'stop', '中断') && !book.generation.interrupted;
  book.generation = { interrupted: false, can_resume: false };
  turn(book, 'compiling');
  for (const [index, page] of book.pages.entries()) {
    if (page.status === 'ready') continue;
    if (mayStop && index === 2) {
      book.generation = { interrupted: true, can_resume: true };
      book.health.log_health = { error_entries: 1, block_failures: 1, repeated_failures: [] };
      return turn(book, 'compiling');
    }
    await writePage(book, page, asks(book, 'slow', '慢') ? 60_000 : 1500);
  }
  turn(book, 'compiled');
  await pause(3000);
  if (book.status === 'compiled') turn(book, 'ready');
}

export async function writePage(book: Book, page: Page, ms: number) {
  beginPage(book, page);
  await pause(ms);
  finishPage(book, page);
}

/** The first half is there, and the rest is on its way. */
export function beginPage(book: Book, page: Page) {
  const status = (index: number, count: number) =>
    index < count / 2 ? 'ready' : index < count / 2 + 1 ? 'generating' : 'pending';
  page.blocks = newBlocks(book, page).map((block, index, { length }) => ({
    ...block,
    status: status(index, length),
  }));
  Object.assign(page, { status: 'compiling', updated_at: now() });
}

export function finishPage(book: Book, page: Page) {
  page.blocks = newBlocks(book, page);
  Object.assign(page, { status: 'ready', updated_at: now() });
}

const newBlocks = (book: Book, page: Page): Block[] =>
  chapterBlocks(book.pages.indexOf(page)).map((type, index) =>
    bookBlock(`${page.id}-b${index + 1}`, type, page.title, (pair) => say(book, pair)),
  );

/** One page for each chapter of the outline. */
export const emptyPages = (book: Book): Page[] =>
  (book.spine?.chapters ?? []).map((chapter, index) => ({
    id: (chapter.page_id = `${book.id}-p${index + 1}`),
    title: chapter.title,
    status: 'draft',
    blocks: [],
    updated_at: now(),
  }));

const chapters: readonly (readonly [title: TextPair, summary: TextPair])[] = [
  [
    ['Where it begins', '从这里开始'],
    ['What you see every day, and the first question', '从身边的现象提出第一个问题'],
  ],
  [
    ['The idea behind it', '背后的原理'],
    ['One rule that explains most of it', '用一条规律解释大部分现象'],
  ],
  [
    ['Measure and calculate', '测量与计算'],
    ['Small numbers first, then a formula', '从小数字到公式'],
  ],
  [
    ['Common mistakes', '常见误区'],
    ['What most people get wrong, and why', '大多数人错在哪里，为什么'],
  ],
  [
    ['In everyday life', '生活中的应用'],
    ['Where it helps you, from the kitchen to space', '从厨房到太空，它在哪里帮到你'],
  ],
];

export const outline = (book: Book): Chapter[] =>
  chapters.map(([title, summary], index) => ({
    id: `ch-${index + 1}`,
    title: say(book, title),
    summary: say(book, summary),
    content_type: 'theory',
    // Both ways in which models write them.
    learning_objectives:
      index % 2 === 0 ? [say(book, summary)] : `${say(book, title)}\n\n${say(book, summary)}`,
  }));
