import { Redirect } from 'expo-router';

import { ConsentDialog } from '@/components/consent/ConsentDialog';
import { LoadingView } from '@/components/ui/LoadingView';
import { useTranslation } from '@/i18n';
import { useLegalConsent } from '@/lib/consent';
import { useAuth } from '@/lib/session';
import { openedAddress } from '@/platform/openedAddress';

/** Where every launch begins: the notices first, then the tabs or the sign-in. */
export default function Index() {
  const { t } = useTranslation();
  const { isLoading, isAuthenticated, isLetInLate } = useAuth();
  const { needsConsent, accept, decline } = useLegalConsent();

  if (needsConsent) return <ConsentDialog onAccept={accept} onDecline={decline} />;
  if (isLoading) return <LoadingView message={t('common.loading')} />;
  if (!isAuthenticated) return <Redirect href="/(auth)/login" />;
  // The sign-in has taken the place of the address that was opened.
  return <Redirect href={(isLetInLate && openedAddress) || '/(tabs)'} />;
}
