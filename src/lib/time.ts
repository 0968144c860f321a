import { focusManager } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';

import type { Translate } from '@/i18n';

/**
 * The time at which the screen last came to the front, in milliseconds. A screen that reads the clock itself while
 * it renders keeps the first answer.
 */
export function useNow(): number {
  const focused = useIsFocused();
  const [now, setNow] = useState(Date.now);

  useEffect(() => {
    if (!focused) return;
    const look = () => setNow(Date.now());
    look();
    return focusManager.subscribe(look);
  }, [focused]);
  return now;
}

/**
 * How long ago something changed: in words for a week, then the date. `changedAt` is in seconds, 0 where unknown;
 * `now` comes from `useNow`. Empty where no time can be told.
 */
export function ageText(t: Translate, changedAt: number, now: number): string {
  if (!changedAt) return '';
  const age = now / 1000 - changedAt;
  if (age < 60) return t('co_writer.time_just_now');
  if (age < 3600) return t('co_writer.time_minutes', { n: Math.floor(age / 60) });
  if (age < 86_400) return t('co_writer.time_hours', { n: Math.floor(age / 3600) });
  if (age < 604_800) {
    const days = Math.floor(age / 86_400);
    return t('co_writer.time_days', { n: days, count: days });
  }
  const date = new Date(changedAt * 1000);
  return Number.isNaN(date.getTime()) ? '' : `${date.getMonth() + 1}/${date.getDate()}`;
}
