import type { Translate } from '@/i18n';

import type { JobState } from './job';

type Catalogue = 'exam' | 'lesson';

/** What the server does now, in the person's language. */
export const jobProgressText = (
  t: Translate,
  group: Catalogue,
  { stage, done, total }: Pick<JobState, 'stage' | 'done' | 'total'>,
): string => {
  const known = stage || (group === 'exam' ? 'planning' : 'code_generation');
  return t(`${group}.progress.${known}`, { done, total, defaultValue: known });
};

/** Why nothing was made: the catalogue's words for the code, else the server's. */
export const jobErrorText = (
  t: Translate,
  group: Catalogue,
  { code, message = '' }: { code: string; message?: string },
): string => (code && t(`${group}.codes.${code}`, '')) || message || t(`${group}.codes.generation_failed`);
