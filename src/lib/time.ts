import type { Translate } from '@/i18n';

/** How long ago something changed: in words for a week, then the date. `changedAt` is in seconds, 0 where unknown. */
export function ageText(t: Translate, changedAt: number, now = Date.now()): string {
  if (!changedAt) return '';
  const age = now / 1000 - changedAt;
  if (age < 60) return t('co_writer.time_just_now');
  if (age < 3600) return t('co_writer.time_minutes', { n: Math.floor(age / 60) });
  if (age < 86_400) return t('co_writer.time_hours', { n: Math.floor(age / 3600) });
  if (age < 604_800) return t('co_writer.time_days', { n: Math.floor(age / 86_400) });
  const date = new Date(changedAt * 1000);
  return `${date.getMonth() + 1}/${date.getDate()}`;
}
