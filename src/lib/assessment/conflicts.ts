import type { Translate } from '@/i18n';
import { errorText, RequestError } from '@/lib/http';

import type { CheckUp } from './checkUp';

const statusOf = (error: unknown) => (error instanceof RequestError ? error.status : 0);

/** The request was out of turn, or got no answer: the server may be further than this device knows. */
export const isUnclear = (error: unknown): boolean => [0, 409].includes(statusOf(error));

/** The server has another step, question or exam than the one that was on screen. */
export const hasMovedOn = (before: CheckUp, now: CheckUp): boolean =>
  now.step !== before.step ||
  now.question?.id !== before.question?.id ||
  now.exam?.version !== before.exam?.version;

/** What a failed request leaves behind. After a conflict, the answers go out under a new id. */
export const afterFailure = (checkUp: CheckUp, error: unknown): CheckUp => ({
  ...checkUp,
  isUnsettled: checkUp.id !== '' && isUnclear(error),
  sent: statusOf(error) === 409 ? null : checkUp.sent,
});

export function checkUpErrorText(t: Translate, error: unknown): string {
  switch (statusOf(error)) {
    case 0:
    case 401:
      return errorText(t, error, t('assessment.op_failed'));
    case 404:
      return t('common.load_failed');
    case 405:
      return t('assessment.deleted_locked');
    case 409:
      return t(isInProgress(error) ? 'assessment.contended' : 'assessment.op_failed');
    case 502:
      return t('assessment.generation_failed');
    default:
      return t('assessment.op_failed');
  }
}

const isInProgress = (error: unknown) => error instanceof Error && error.message.includes('in progress');
