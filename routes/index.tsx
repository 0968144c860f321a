import { Redirect } from 'expo-router';

import { ConsentDialog } from '@/components/consent/ConsentDialog';
import { LoadingView } from '@/components/ui/LoadingView';
import { useTranslation } from '@/i18n';
import { useLegalConsent } from '@/lib/consent';
import { useAuth } from '@/lib/session';

/** Where every launch begins: the notices first, then the tabs or the sign-in. */
export default function Index() {
  const { t } = useTranslation();
  const { isLoading, isAuthenticated } = useAuth();
  const { needsConsent, accept, decline } = useLegalConsent();

  if (needsConsent) return <ConsentDialog onAccept={accept} onDecline={decline} />;
  if (isLoading) return <LoadingView message={t('common.loading')} />;
  return <Redirect href={isAuthenticated ? '/(tabs)' : '/(auth)/login'} />;
}
