import type { ErrorBoundaryProps } from 'expo-router';

import { useTranslation } from '@/i18n';

import { FailedScreen } from './FailedScreen';

/** Stands in for a screen that broke. */
export function CrashView({ retry }: ErrorBoundaryProps) {
  const { t } = useTranslation();
  return <FailedScreen message={t('common.request_failed')} onRetry={() => void retry()} />;
}
