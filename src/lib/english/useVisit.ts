import { focusManager } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { useReadGateConfig } from './queries';
import type { ReadGate } from './readGates';
import { createVisit } from './visit';
import { forgetWordSounds } from './wordSound';

const pollMs = 10_000;

/** A visit to a word bank, for as long as its screen is open. */
export function useVisit(bankId: number, isQuiz: boolean) {
  const [visit] = useState(() => createVisit(bankId, isQuiz));
  const session = visit.session.useValue();
  const { tell } = visit;

  useEffect(() => {
    visit.open();
    return () => {
      visit.close();
      forgetWordSounds();
    };
  }, [visit]);

  // Words fall due with time. None is spoken while the app is in the background.
  useEffect(() => {
    const look = () => focusManager.isFocused() && tell({ type: 'tick' });
    const timer = setInterval(look, pollMs);
    const unsubscribe = focusManager.subscribe(look);
    return () => {
      clearInterval(timer);
      unsubscribe();
    };
  }, [tell]);

  const { data: readGate, refetch: countPending } = useReadGateConfig();
  useEffect(() => {
    if (readGate) tell({ type: 'read gate loaded', readGate });
  }, [tell, readGate]);

  function endGate(gate: ReadGate) {
    tell({ type: 'read done', gate });
    if (gate.isPending) void countPending();
  }

  return { session, tell, endGate, countPending };
}
