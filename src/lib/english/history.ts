import type { Translate } from '@/i18n';
import { clockText, dayText, readTime } from '@/lib/time';

/** "03-07 18:05" on this device, empty where the time is unknown. */
export function fmtDate(seconds: number | undefined): string {
  const date = readTime(seconds);
  return date ? `${dayText(date).slice(5)} ${clockText(date)}` : '';
}

export const minutesOf = (seconds: number): number => Math.round(seconds / 60);

export const durText = (t: Translate, seconds: number): string =>
  seconds < 60
    ? t('english.stats.dur_sec', { n: seconds })
    : t('english.stats.dur_min', { n: Math.max(1, minutesOf(seconds)) });

/** How good a score from 0 to 100 is, as a colour: reading along asks for more than the rest. */
export function gradeOf(score: number, good = 80): 'dangerText' | 'warningText' | 'successText' {
  if (score < 60) return 'dangerText';
  return score < good ? 'warningText' : 'successText';
}
