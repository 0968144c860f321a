import type { Href } from 'expo-router';

import type { Translate } from '@/i18n';
import { inAddress } from '@/lib/inAddress';
import { clockText, startOfDay } from '@/lib/time';

import type { StudentResource, StudentTaskRow } from './tasks';

export interface DeadlineChip {
  label: string;
  tone: 'muted' | 'danger' | 'warning' | 'neutral';
}

/** When something is due, in the words of someone who looks at it `now`. Both times are in milliseconds. */
export function boardDeadlineChip(t: Translate, deadline: number | null, now: number): DeadlineChip {
  if (deadline === null) return { label: t('dom_hw.due_none'), tone: 'muted' };
  if (deadline <= now) return { label: t('dom_hw.due_overdue'), tone: 'muted' };
  const due = new Date(deadline);
  const time = clockText(due);
  // Days are counted by their midnights: some have 23 or 25 hours.
  const days = Math.round((startOfDay(deadline) - startOfDay(now)) / 86_400_000);
  if (days <= 0) return { label: t('dom_hw.due_today', { time }), tone: 'danger' };
  if (days === 1) return { label: t('dom_hw.due_tomorrow', { time }), tone: 'warning' };
  const weekday = t(`dom_hw.weekday_${due.getDay()}`, '');
  return { label: t('dom_hw.due_weekday', { weekday, time }), tone: 'neutral' };
}

/** How long a paper is. */
export const paperMetaLine = (t: Translate, { total, durationMin }: StudentTaskRow): string =>
  total > 0 && durationMin !== null
    ? t('dom_hw.paper_meta_duration', { questions: total, count: total, minutes: durationMin })
    : t('dom_hw.progress_total', { total, count: total });

const [blue, violet, teal] = ['#4A7DE0', '#7C5CD6', '#0E9FAC'];

const subjectDots = new Map([
  ['数学', blue],
  ['math', blue],
  ['英语', violet],
  ['english', violet],
  ['语文', teal],
  ['chinese', teal],
  ['', teal],
]);

/** Every subject keeps its colour. */
export function subjectDotColor(subject: string): string {
  const name = subject.trim().toLowerCase();
  let hash = 0;
  for (let index = 0; index < name.length; index += 1) {
    hash = (Math.imul(hash, 31) + name.charCodeAt(index)) >>> 0;
  }
  return subjectDots.get(name) ?? [blue, violet, teal][hash % 3] ?? blue;
}

export const RESOURCE_DOT: Record<StudentResource['kind'], string> = {
  kb: blue,
  book: violet,
  mastery: teal,
};

/** Where a resource opens, if it names enough for that. */
export function resourceHref({ kind, resourceRef, title }: StudentResource): Href | null {
  if (kind === 'kb')
    return title ? { pathname: '/knowledge/[name]', params: { name: inAddress(title) } } : null;
  if (!resourceRef) return null;
  const params = { bookId: resourceRef };
  return kind === 'book'
    ? { pathname: '/(workspace)/book/[bookId]', params }
    : { pathname: '/(workspace)/learning/[bookId]', params };
}
