import { useSegments } from 'expo-router';
import type { ComponentProps } from 'react';

import { ErrorView } from '@/components/ui/ErrorView';
import { useTranslation } from '@/i18n';

import { Screen } from './Screen';

/** Shows in place of a whole screen, and leads back where that screen would. */
export function FailedScreen(failure: ComponentProps<typeof ErrorView>) {
  const { t } = useTranslation();
  const [group] = useSegments();
  const error = <ErrorView {...failure} />;
  const canGoBack = group && group !== '(tabs)' && group !== '(auth)';
  return canGoBack ? <Screen title={t('common.error')}>{error}</Screen> : error;
}
