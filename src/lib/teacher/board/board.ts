import type { TextKey } from '@/i18n';

/** All that a teacher's class board asks for lies below this address. */
export const KANBAN_PREFIX = '/api/teacher/class-kanban';

/** Over how many days the board counts: a week, unless it is told a number that the server can do. */
export const kanbanWindowDays = (days: number): number => (days >= 1 && days <= 90 ? Math.round(days) : 7);

/** How much a person should look at something. Each screen has its own colours for it. */
export type DisplayLevel = 'err' | 'warn' | 'muted' | 'urg' | 'warnc' | 'done';

export interface DisplayChip {
  key: TextKey;
  params?: Readonly<Record<string, string | number>>;
  level: DisplayLevel;
}
