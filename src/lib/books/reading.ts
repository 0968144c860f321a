import type { BookPage, ListedBook, WholeBook } from './client';

/** What comes next for a book in the list: to read on, or to have the rest of it written. */
export function nextStep({
  status,
  reading,
  generation,
}: Pick<ListedBook, 'status' | 'reading' | 'generation'>): 'read' | 'resume' | null {
  if (['compiled', 'ready', 'completed'].includes(status)) {
    return reading.visited_pages > 0 && reading.current_page_id ? 'read' : null;
  }
  const hasStopped = status === 'compiling' ? generation.interrupted : ['paused', 'error'].includes(status);
  return hasStopped && generation.can_resume ? 'resume' : null;
}

/** Where someone reads on: at the page they read last, else at the first that is written. */
export function pageToRead({ pages, progress }: Pick<WholeBook, 'pages' | 'progress'>): {
  page: BookPage | undefined;
  isBegun: boolean;
} {
  const current = pages.find(({ id }) => id === progress.current_page_id);
  const start = pages.find(({ status }) => status !== 'draft') ?? pages[0];
  return { page: current ?? start, isBegun: current !== undefined };
}
