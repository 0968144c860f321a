import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { AppState } from 'react-native';

import { onYouthLock } from '@/lib/youth';

import { createHoldToRecord, type RecordingHandlers } from './holdToRecord';

interface HoldToRecordOptions extends RecordingHandlers {
  disabled?: boolean;
  /** Throws away what was interrupted before the finger left. Otherwise it is handed over as far as it came. */
  onlyWhole?: boolean;
}

/** For a button that records while it is held: `press` when the finger comes, `letGo` when it leaves. */
export function useHoldToRecord({ disabled = false, onlyWhole = false, ...handlers }: HoldToRecordOptions) {
  const { onRecorded, onFailure, onForbidden } = handlers;
  const [hold] = useState(createHoldToRecord);
  const interrupt = onlyWhole ? hold.drop : hold.letGo;
  const inFront = useIsFocused();

  useEffect(
    () => hold.handle({ onRecorded, onFailure, onForbidden }),
    [hold, onRecorded, onFailure, onForbidden],
  );

  // No finger is felt by a button that is disabled, covered by another screen or in the background.
  useEffect(() => {
    if (disabled || !inFront) interrupt();
  }, [interrupt, disabled, inFront]);
  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => {
      if (state !== 'active') interrupt();
    });
    return () => subscription.remove();
  }, [interrupt]);

  useEffect(() => onYouthLock(hold.drop), [hold]);
  useEffect(() => hold.drop, [hold]);

  return { phase: hold.phase.useValue(), press: hold.press, letGo: hold.letGo };
}
