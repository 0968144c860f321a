import { useIsFocused, useNavigationContainerRef } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent, useRef } from 'react';

import { dialog, type ConfirmOptions } from '@/lib/dialog';
import { holdPage, takeBackButton } from '@/platform/wayOut';

/** While the screen is in front, the phone's back button does this; so does a browser's. */
export function BackButton({ onPress }: { onPress: () => void }) {
  const isInFront = useIsFocused();
  const press = useEffectEvent(onPress);
  useEffect(() => (isInFront ? takeBackButton(() => press()) : undefined), [isInFront]);
  return null;
}

/** Asks before the screen is left, whatever the way out. */
export function LeaveGuard({ question }: { question: ConfirmOptions }) {
  // The screen's own `navigation` can't repeat what was asked of the whole app.
  const navigation = useNavigationContainerRef();
  const isAsking = useRef(false);
  useEffect(holdPage, []);

  usePreventRemove(true, ({ data }) => {
    if (isAsking.current) return;
    isAsking.current = true;
    void dialog.confirm(question).then((leaves) => {
      isAsking.current = false;
      if (leaves) navigation.dispatch(data.action);
    });
  });
  return null;
}
