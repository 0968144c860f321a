import { oneOf, parseJson, record } from '@/lib/http';
import { usePreference } from '@/lib/preference';

export const READER_THEMES = ['day', 'sepia', 'night'] as const;
export type ReaderTheme = (typeof READER_THEMES)[number];

export interface ReaderPrefs {
  theme: ReaderTheme;
  /** In pixels. */
  fontSize: number;
  lineHeight: number;
}

export const DEFAULT_READER_PREFS: ReaderPrefs = { theme: 'day', fontSize: 18, lineHeight: 1.9 };

/** How this device shows texts to read; undefined until that is known. */
export function useReaderPrefs(): [ReaderPrefs | undefined, (changes: Partial<ReaderPrefs>) => void] {
  const [stored, choose] = usePreference('lumitrove.reader.prefs');
  const prefs = stored === undefined ? undefined : readReaderPrefs(stored);
  return [prefs, (changes) => choose(JSON.stringify({ ...prefs, ...changes }))];
}

export function readReaderPrefs(stored: string | null): ReaderPrefs {
  const saved = record(parseJson(stored ?? ''));
  return {
    theme: oneOf(saved.theme, READER_THEMES, DEFAULT_READER_PREFS.theme),
    fontSize: within(12, 28, saved.fontSize ?? DEFAULT_READER_PREFS.fontSize),
    lineHeight: within(1.4, 2.4, saved.lineHeight ?? DEFAULT_READER_PREFS.lineHeight),
  };
}

const within = (least: number, most: number, value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) ? Math.min(most, Math.max(least, value)) : least;
