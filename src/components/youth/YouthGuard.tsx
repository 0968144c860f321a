import { usePathname } from 'expo-router';
import { useEffect, type ReactNode } from 'react';

import { useAuth } from '@/lib/session';
import { watchYouth } from '@/lib/youth';

import { BreakReminder } from './BreakReminder';
import { YouthLockScreen } from './YouthLockScreen';

/** Keeps every screen below it to the youth limits of the person who is signed in. */
export function YouthGuard({ children }: { children: ReactNode }) {
  const { status, isAuthenticated } = useAuth();
  const person = isAuthenticated ? status?.user_id : undefined;
  useEffect(() => (person === undefined ? undefined : watchYouth()), [person]);

  // Proving one's age is the one thing that a closed app still allows: it may open it.
  const isProvingAge = usePathname() === '/realname';
  return (
    <>
      {children}
      <YouthLockScreen hidden={isProvingAge} />
      <BreakReminder />
    </>
  );
}
