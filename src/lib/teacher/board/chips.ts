import type { TextKey } from '@/i18n';

/** How much a person should look at something. `LevelBadge` gives each its tone. */
export type DisplayLevel = 'err' | 'warn' | 'muted' | 'urg' | 'warnc' | 'done';

export interface DisplayChip {
  key: TextKey;
  params?: Readonly<Record<string, string | number>>;
  level: DisplayLevel;
}
