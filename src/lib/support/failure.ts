import type { Translate } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText, RequestError } from '@/lib/http';

/** Tells why something that a person wrote to us did not arrive. */
export function alertFailure(t: Translate, error: unknown): Promise<void> {
  switch (error instanceof RequestError && error.status) {
    case 0:
      return dialog.alert(t('dom_safety.check_net_retry'), { title: t('dom_safety.net_error_title') });
    case 429:
      return dialog.alert(errorText(t, error, t('dom_safety.report.rate_limited')), {
        title: t('dom_safety.report.rate_limited_title'),
      });
    default:
      return dialog.alert(errorText(t, error, t('dom_safety.please_retry')), {
        title: t('dom_safety.submit_failed'),
      });
  }
}
