import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { AppState } from 'react-native';

import { onYouthLock } from '@/lib/youth';

import { createHoldToRecord, type RecordingHandlers } from './holdToRecord';

interface HoldToRecordOptions extends RecordingHandlers {
  disabled?: boolean;
}

/** For a button that records while it is held: `press` when the finger comes, `letGo` when it leaves. */
export function useHoldToRecord({ disabled = false, ...handlers }: HoldToRecordOptions) {
  const { onRecorded, onFailure, onForbidden } = handlers;
  const [hold] = useState(createHoldToRecord);
  const inFront = useIsFocused();

  useEffect(
    () => hold.handle({ onRecorded, onFailure, onForbidden }),
    [hold, onRecorded, onFailure, onForbidden],
  );

  // No finger is felt by a button that is disabled, covered by another screen or in the background.
  useEffect(() => {
    if (disabled || !inFront) hold.letGo();
  }, [hold, disabled, inFront]);
  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => {
      if (state !== 'active') hold.letGo();
    });
    return () => subscription.remove();
  }, [hold]);

  useEffect(() => onYouthLock(hold.drop), [hold]);
  useEffect(() => hold.drop, [hold]);

  return { phase: hold.phase.useValue(), press: hold.press, letGo: hold.letGo };
}
