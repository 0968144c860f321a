import type { KbSearchResult, KnowledgeBase } from './client';

/** The bases whose name, description or origin holds the words, and those in whose files they were found. */
export function matchingBases(
  bases: readonly KnowledgeBase[],
  query: string,
  hits: readonly KbSearchResult[],
): KnowledgeBase[] {
  const words = query.trim().toLowerCase();
  return bases.filter(
    ({ name, description, provenance_label }) =>
      [name, description, provenance_label].some((text) => text.toLowerCase().includes(words)) ||
      hits.some(({ kb_name }) => kb_name === name),
  );
}

/** The beginning of the first passage that was found in a base. */
export function passageIn(name: string, hits: readonly KbSearchResult[]): string {
  const found = hits.find(({ kb_name, sources }) => kb_name === name && sources.length > 0);
  return found?.sources[0]?.content ?? '';
}
