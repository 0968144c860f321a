/*
 * Tests `useCall` with transport, voice and youth lock mocked, so each test plays the server
 * itself. `call()` renders the hook and returns the options it passed to the transport; calling
 * `onEvent` or `onFatal` on them moves the call on. The `session` mocks are shared, so their
 * counts add up within a test and are cleared before the next.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';

import { onYouthLock } from '@/lib/youth';

import { startSpeakingSession, type SpeakingEvent, type SpeakingOptions } from './transport';
import { useCall } from './useCall';

jest.mock('./transport', () => ({ startSpeakingSession: jest.fn() }));
jest.mock('@/lib/voice', () => ({ keepSilent: () => () => undefined }));
jest.mock('@/lib/youth', () => ({ onYouthLock: jest.fn(() => () => undefined) }));

const session = {
  close: jest.fn(),
  stop: jest.fn(),
  interrupt: jest.fn(),
  pttEnd: jest.fn(),
  setMuted: jest.fn(),
};
const started = { type: 'session_started', session_id: 4 } as SpeakingEvent;

function call() {
  const onLeave = jest.fn();
  const { result, unmount } = renderHook(() => useCall({ mode: 'live', level: 'senior' }, onLeave));
  const options = jest.mocked(startSpeakingSession).mock.lastCall?.[0] as SpeakingOptions;
  return { result, unmount, onLeave, options };
}

beforeEach(() => {
  // Clearing forgets calls but keeps implementations, so `onYouthLock` still returns a function to
  // unsubscribe with.
  jest.clearAllMocks();
  jest.mocked(startSpeakingSession).mockReturnValue(session);
});
afterEach(() => jest.useRealTimers());

test('the microphone is off while the learner is muted, a phrase is heard or the app is away', () => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  const { result } = call();
  const change = listen.mock.calls[0]?.[1] ?? (() => undefined);
  expect(session.setMuted).not.toHaveBeenCalled();
  act(() => result.current.toggleMute());
  act(() => result.current.hush(true));
  act(() => result.current.toggleMute());
  act(() => change('background'));
  act(() => result.current.hush(false));
  // Three reasons overlap here: muted, then hushed, then in the background. At least one holds
  // throughout, so the transport hears of the first change only.
  expect(session.setMuted.mock.calls).toEqual([[true]]);
  act(() => change('active'));
  expect(session.setMuted).toHaveBeenLastCalledWith(false);
});

test('hanging up waits for the scores only where there can be some', () => {
  jest.useFakeTimers();
  const early = call();
  act(() => early.result.current.hangUp());
  expect(early.onLeave).toHaveBeenCalledTimes(1);
  expect(session.stop).not.toHaveBeenCalled();

  const { result, onLeave, options } = call();
  act(() => options.onEvent(started));
  act(() => result.current.hangUp());
  // The second press finds the phase "ending" and returns before `stop`.
  act(() => result.current.hangUp());
  expect(session.stop).toHaveBeenCalledTimes(1);
  // The hook waits 8000 ms for scores: nothing at 7999, `onLeave` one later.
  act(() => jest.advanceTimersByTime(7999));
  expect(onLeave).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(1));
  expect(onLeave).toHaveBeenCalledTimes(1);

  const lost = call();
  act(() => lost.options.onEvent(started));
  act(() => lost.options.onFatal('ws_closed'));
  expect(lost.result.current.call.phase).toBe('failed');
  // A failed call no longer runs, so no scores are awaited.
  act(() => lost.result.current.hangUp());
  expect(lost.onLeave).toHaveBeenCalledTimes(1);
});

test('the limits for minors end a call, and its report stays in reach', () => {
  const { result, options } = call();
  act(() => options.onEvent(started));
  // Fires the callback that the hook registered with `onYouthLock`.
  act(() => jest.mocked(onYouthLock).mock.lastCall?.[0]());
  expect(session.stop).toHaveBeenCalled();
  expect(session.close).toHaveBeenCalled();
  expect(result.current.call).toMatchObject({ phase: 'ended', sessionId: 4 });
});
