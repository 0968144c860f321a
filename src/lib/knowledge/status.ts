/*
 * Turns status words into text keys and tones through two lookup tables, one for a base as a whole
 * and one for the step its indexing is at. baseState hands back a key for the caller to translate,
 * while indexingText translates on its own.
 */
import type { TextKey, Translate } from '@/i18n';
import type { Tone } from '@/lib/tone';

/**
 * The tone steers more than looks: useKnowledgeBases polls while one is 'busy', and hasFailed
 * looks for 'bad'.
 */
const baseStates: Record<string, [TextKey, Tone]> = {
  ready: ['knowledge.status_ready', 'good'],
  indexing: ['knowledge.status_indexing', 'busy'],
  initializing: ['knowledge.status_indexing', 'busy'],
  reindexing: ['knowledge.status_indexing', 'busy'],
  processing: ['knowledge.status_indexing', 'busy'],
  needs_reindex: ['knowledge.status_needs_reindex', 'warning'],
  error: ['knowledge.status_error', 'bad'],
  failed: ['knowledge.status_error', 'bad'],
  draft: ['knowledge.status_pending', 'quiet'],
  pending: ['knowledge.status_pending', 'quiet'],
  idle: ['knowledge.status_pending', 'quiet'],
  unavailable: ['knowledge.status_unavailable', 'quiet'],
};

/** What the status of a base says to people. Null where it has none. */
export function baseState(status: string): { label: TextKey; tone: Tone } | null {
  if (!status) return null;
  const [label, tone] = baseStates[status] ?? ['knowledge.status_unknown', 'quiet'];
  return { label, tone };
}

const indexingSteps: Record<string, TextKey> = {
  processing: 'knowledge.status_indexing',
  indexing: 'knowledge.status_indexing',
  pending: 'knowledge.status_pending',
  uploading: 'dom_misc.knowledge.uploading',
  parsing: 'dom_misc.knowledge.parsing',
  embedding: 'dom_misc.knowledge.embedding',
  building: 'dom_misc.knowledge.building',
  error: 'knowledge.status_error',
  failed: 'knowledge.status_error',
};

/** What the server does with the files just now, such as "Parsing (40%)". Empty while it does nothing. */
export function indexingText(t: Translate, status: string, share?: number): string {
  if (['', 'idle', 'completed'].includes(status)) return '';
  const step = indexingSteps[status];
  // Only undefined leaves the percentage out: 0.404 gives " (40%)", and 0 still gives " (0%)".
  const percent = share === undefined ? '' : ` (${Math.round(share * 100)}%)`;
  // A step without a text of its own is shown in the server's word.
  return (step ? t(step) : status) + percent;
}

/**
 * An empty or unlisted status finds no entry, so it doesn't count as failed.
 */
export const hasFailed = (status: string) => baseStates[status]?.[1] === 'bad';
