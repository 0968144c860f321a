import type { ErrorBoundaryProps } from 'expo-router';

import { ErrorView } from '@/components/ui/ErrorView';
import { useTranslation } from '@/i18n';
import { recover } from '@/platform/recover';

/** Stands in for a screen that broke. */
export function CrashView({ retry }: ErrorBoundaryProps) {
  const { t } = useTranslation();
  return <ErrorView message={t('common.request_failed')} onRetry={() => recover(retry)} />;
}
