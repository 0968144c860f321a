import { useQuery } from '@tanstack/react-query';

import type { Translate } from '@/i18n';
import { errorText, RequestError } from '@/lib/http';
import { useFocusQuery } from '@/lib/query';

import { getYouthConfig, type YouthSettings } from './client';
import { readYouthSettings, youthLock } from './watch';

export interface YouthState {
  /** Whether youth mode is on. Null until that is known, and while nobody is signed in. */
  locked: boolean | null;
  settings: YouthSettings | null;
  /** What is left of today's time. */
  remainingSeconds: number | null;
  /** Why the app is closed now, if it is. */
  reason: 'curfew' | 'daily_limit' | '';
  /** The account is exempt from the rules of mainland China. */
  overseasExempt: boolean | null;
}

/** For what shows the limits themselves. Screens ask `useYouthState`. */
export const useYouthLock = () => youthLock.useValue();

export function useYouthState(): YouthState {
  const { isOn, settings, remainingSeconds, reason } = youthLock.useValue();
  return {
    locked: isOn,
    settings,
    remainingSeconds,
    reason: reason === 'curfew' || reason === 'daily_limit' ? reason : '',
    overseasExempt: settings?.overseas_exempt ?? null,
  };
}

export const useYouthLocked = (): boolean => useYouthState().locked === true;

/** The settings as the whole app follows them, read anew when the screen comes to the front. */
export function useYouthSettings() {
  const { settings } = useYouthState();
  const { error, refetch } = useFocusQuery({ queryKey: ['youth-settings'], queryFn: readYouthSettings });
  return { settings, error, refetch };
}

export const useYouthConfig = () => useQuery({ queryKey: ['youth-config'], queryFn: getYouthConfig });

/** Where the rules that protect minors switched the mode on, the server has no words of its own for a refusal. */
export function youthErrorText(t: Translate, error: unknown): string {
  const isEnforced =
    error instanceof RequestError && error.status === 403 && error.reason === 'YOUTH_ENFORCED';
  return isEnforced ? t('dom_safety.youth.err_enforced_manage') : errorText(t, error);
}
