import type { Translate } from '@/i18n';
import type { RealnameStatus } from '@/lib/compliance/client';
import type { YouthState } from '@/lib/youth/queries';

/** Empty until it is known. */
export function realnameSummary(
  t: Translate,
  status?: Pick<RealnameStatus, 'verified' | 'masked_name'>,
): string {
  if (!status) return '';
  if (!status.verified) return t('dom_tabs.realname_unverified');
  return status.masked_name
    ? t('dom_tabs.realname_verified_with', { name: status.masked_name })
    : t('dom_tabs.realname_verified');
}

type Youth = Pick<YouthState, 'locked' | 'reason' | 'remainingSeconds'> & {
  settings: { enforced: boolean } | null;
};

/** Empty until it is known. */
export function youthSummary(t: Translate, { locked, reason, remainingSeconds, settings }: Youth): string {
  if (locked === null) return '';
  if (!locked) return t('dom_tabs.youth_not_enabled');
  if (reason === 'daily_limit') return t('dom_tabs.youth_daily_limit');
  if (reason === 'curfew') return t('dom_tabs.youth_curfew');
  const state = t(settings?.enforced ? 'dom_tabs.youth_minor_protected' : 'dom_tabs.youth_enabled');
  if (remainingSeconds === null) return state;
  const minutes = Math.max(0, Math.floor(remainingSeconds / 60));
  return `${state} · ${t('dom_tabs.youth_today_left', { minutes })}`;
}
