import { useIsFocused, useNavigationContainerRef } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent, useRef } from 'react';

import { mayLeave, type LeaveQuestion } from '@/lib/dialog';
import { holdPage, takeBackButton } from '@/platform/wayOut';

/** While the screen is in front, the phone's back button does this; so does a browser's. */
export function BackButton({ onPress }: { onPress: () => void }) {
  const isInFront = useIsFocused();
  const press = useEffectEvent(onPress);
  useEffect(() => (isInFront ? takeBackButton(() => press()) : undefined), [isInFront]);
  return null;
}

/** Asks before the screen is left, whatever the way out. The question goes when there is nothing to lose any more. */
export function LeaveGuard({ question }: { question: LeaveQuestion }) {
  // The screen's own `navigation` can't repeat what was asked of the whole app.
  const navigation = useNavigationContainerRef();
  const asking = useRef<AbortController>(null);
  useEffect(holdPage, []);
  useEffect(() => () => asking.current?.abort(), []);

  usePreventRemove(true, ({ data }) => {
    if (asking.current) return;
    asking.current = new AbortController();
    void mayLeave(question, asking.current.signal).then((leaves) => {
      asking.current = null;
      if (leaves) navigation.dispatch(data.action);
    });
  });
  return null;
}
