import { Redirect, Stack } from 'expo-router';

import { useLegalConsent } from '@/lib/consent';
import { useAuth } from '@/lib/session';

/** The only screens that open without signing in. The notices link to the first, so it opens before them too. */
const openScreens = ['legal', 'minor-notice', 'report'];

export default function ModalLayout() {
  const { isAuthenticated } = useAuth();
  const { needsConsent } = useLegalConsent();

  const mayOpen = (screen: string) =>
    screen === 'legal' || (!needsConsent && (isAuthenticated || openScreens.includes(screen)));

  return (
    <Stack
      screenOptions={{ headerShown: false, presentation: 'modal' }}
      screenLayout={({ route, children }) => (mayOpen(route.name) ? children : <Redirect href="/" />)}
    />
  );
}
