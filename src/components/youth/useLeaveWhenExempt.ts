import { useEffect, useEffectEvent } from 'react';

import { useGoBack } from '@/components/frame/useGoBack';
import { useYouthState } from '@/lib/youth';

/** Closes a screen that has no meaning for accounts which are exempt from the rules of mainland China. */
export function useLeaveWhenExempt(): void {
  const { overseasExempt } = useYouthState();
  const leave = useEffectEvent(useGoBack());
  useEffect(() => {
    if (overseasExempt) leave();
  }, [overseasExempt]);
}
