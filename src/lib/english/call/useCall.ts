import { useEffect, useEffectEvent, useReducer, useRef, useState } from 'react';
import { AppState } from 'react-native';

import { keepSilent } from '@/lib/voice';
import { onYouthLock } from '@/lib/youth';

import { isRunning, newCall, nextCall } from './call';
import { startSpeakingSession, type SpeakingOptions, type SpeakingSessionHandle } from './transport';

/** How long the server may take to score a call. */
const patience = 8000;

type CallSubject = Pick<SpeakingOptions, 'mode' | 'level' | 'cardId' | 'bankId'>;

/** A call that begins with the screen and ends with it. `onLeave` is called where there is nothing to wait for. */
export function useCall({ mode, level, cardId, bankId }: CallSubject, onLeave: () => void) {
  const [call, tell] = useReducer(nextCall, newCall);
  const session = useRef<SpeakingSessionHandle>(undefined);
  const [isMuted, setMuted] = useState(false);
  /** A phrase is played, which the tutor must not take for the learner's words. */
  const [isHushed, setHushed] = useState(false);
  const isInFront = useInFront();

  useEffect(() => {
    const endSilence = keepSilent();
    const own = startSpeakingSession({
      mode,
      level,
      cardId,
      bankId,
      onEvent: tell,
      onFatal: (code) => tell({ type: 'failed', code }),
    });
    session.current = own;
    const stopWatching = onYouthLock(() => {
      own.stop();
      own.close();
      tell({ type: 'cut' });
    });
    return () => {
      stopWatching();
      own.close();
      endSilence();
    };
  }, [mode, level, cardId, bankId]);

  const isQuiet = isMuted || isHushed || !isInFront;
  const wasQuiet = useRef(false);
  useEffect(() => {
    if (isQuiet === wasQuiet.current) return;
    wasQuiet.current = isQuiet;
    session.current?.setMuted(isQuiet);
  }, [isQuiet]);

  const { phase, hasBegun } = call;
  // The server may have said itself that it can't go on.
  useEffect(() => {
    if (phase !== 'failed') return;
    session.current?.stop();
    session.current?.close();
  }, [phase]);

  const leave = useEffectEvent(onLeave);
  useEffect(() => {
    if (phase !== 'ending') return;
    const timer = setTimeout(() => leave(), patience);
    return () => clearTimeout(timer);
  }, [phase]);

  return {
    call,
    isMuted,
    toggleMute: () => setMuted(!isMuted),
    hush: setHushed,
    interrupt() {
      session.current?.interrupt();
      tell({ type: 'interrupted' });
    },
    hangUp() {
      if (!isRunning(call) || !hasBegun) return onLeave();
      if (phase === 'ending') return;
      session.current?.stop();
      tell({ type: 'hung_up' });
    },
  };
}

function useInFront(): boolean {
  const [isInFront, setInFront] = useState(true);
  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => setInFront(state !== 'background'));
    return () => subscription.remove();
  }, []);
  return isInFront;
}
