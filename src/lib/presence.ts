import { useEffect, useRef, useState } from 'react';

import { signedInPerson } from '@/lib/session';

/**
 * For work whose end nobody may miss, such as handing in homework. Tells where the one who began it is by then: who is
 * "here" sees it on the screen, who is "away" from the screen is told in a dialog, and whoever uses the device after
 * someone who is "gone" hears nothing of it.
 */
export function usePresence(): () => 'here' | 'away' | 'gone' {
  const [person] = useState(signedInPerson);
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);
  return () => (signedInPerson() !== person ? 'gone' : isOpen.current ? 'here' : 'away');
}
