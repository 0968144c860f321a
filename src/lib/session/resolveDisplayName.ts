import type { Translate } from '@/i18n';

import type { AuthStatus } from './client';

/** What to call a person who may not have chosen a name. */
export function resolveDisplayName(t: Translate, status: AuthStatus | null): string {
  const chosen = status?.display_name.trim();
  const username = status?.username.trim();
  if (chosen) return chosen;
  if (!username) return t('profile.guest');
  if (!username.startsWith('apple_')) return username;
  const letters = username.slice('apple_'.length).replace(/[^a-z0-9]/gi, '');
  return t('profile.learner_name', { suffix: letters.slice(-4).toUpperCase() || '0000' });
}
