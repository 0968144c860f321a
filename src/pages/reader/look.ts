import type { ReaderPrefs, ReaderTheme } from '@/lib/reading/preferences';
import { pageVariables } from '@/pages/kit/document';

const byDay = {
  textMuted: '#5b6b7f',
  textSecondary: '#5b6b7f',
  primary: '#5B8DEF',
  border: 'rgba(0,0,0,.08)',
  borderStrong: '#e3e8ef',
  surfaceLight: '#F5F7FA',
  quoteLine: '#dbe4f0',
};

/** By the names that all pages have for their colours. */
export const READER_COLORS = {
  day: { ...byDay, background: '#FBFDFF', text: '#3d4757' },
  sepia: { ...byDay, background: '#F5ECD9', text: '#4a3f2a' },
  night: {
    background: '#1E2430',
    text: '#c7d0dc',
    textMuted: '#9fb0c3',
    textSecondary: '#9fb0c3',
    primary: '#5B8DEF',
    border: 'rgba(255,255,255,.12)',
    borderStrong: '#2c3646',
    surfaceLight: '#141922',
    quoteLine: '#3a4456',
  },
} satisfies Record<ReaderTheme, Record<string, string>>;

export const ANNOTATION_COLORS = ['yellow', 'green', 'blue', 'pink', 'purple'] as const;

export const ANNOTATION_SWATCH: Record<(typeof ANNOTATION_COLORS)[number], string> = {
  yellow: '#facd5a',
  green: '#8cdb94',
  blue: '#7ac0fa',
  pink: '#faa1c7',
  purple: '#c7aefa',
};

/** Yellow for a colour that the app doesn't know. */
export const swatchOf = (color: string) =>
  ANNOTATION_SWATCH[ANNOTATION_COLORS.find((name) => name === color) ?? 'yellow'];

export function readerVariables({
  theme,
  fontSize,
  lineHeight,
}: ReaderPrefs): [string, string | undefined][] {
  const colors = READER_COLORS[theme];
  return [
    ...pageVariables({ colors, size: fontSize }),
    ['--quoteLine', colors.quoteLine],
    ['--lineHeight', String(lineHeight)],
  ];
}
