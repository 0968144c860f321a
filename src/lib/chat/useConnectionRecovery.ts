import { useEffect, useEffectEvent, useRef } from 'react';
import { AppState } from 'react-native';

import { useAuth } from '@/lib/session';

import { useChat } from './ChatProvider';

/** Brings the tutor's connection back when a signed-in person returns to the app. */
export function useConnectionRecovery(): void {
  const chat = useChat();
  const { isAuthenticated } = useAuth();
  const before = useRef(AppState.currentState);

  const onChange = useEffectEvent((state: typeof AppState.currentState) => {
    const wasAway = before.current === 'background' || before.current === 'inactive';
    before.current = state;
    if (wasAway && state === 'active' && isAuthenticated) void chat?.reconnect();
  });

  useEffect(() => {
    const subscription = AppState.addEventListener('change', onChange);
    return () => subscription.remove();
  }, []);
}
