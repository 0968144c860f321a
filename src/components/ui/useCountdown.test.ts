/*
 * Runs the countdown on fake timers, where the clock and the interval can be moved apart.
 */
import { act, renderHook } from '@testing-library/react-native';

import { useCountdown } from './useCountdown';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('counts whole seconds by the clock, also over a sleep, and can start again', () => {
  const { result, unmount } = renderHook(useCountdown);
  const left = () => result.current[0];
  const start = (seconds: number) => act(() => result.current[1](seconds));
  const pass = (seconds: number) => act(() => jest.advanceTimersByTime(seconds * 1000));

  start(60);
  expect(left()).toBe(60);
  pass(1);
  expect(left()).toBe(59);

  // Asleep, the clock goes on and no timer fires.
  jest.setSystemTime(Date.now() + 30_000);
  // By the clock 1 + 30 + 1 of the 60 seconds have gone after only two ticks, so 28 are left.
  pass(1);
  expect(left()).toBe(28);
  pass(28);
  expect(left()).toBe(0);

  start(5);
  pass(2);
  expect(left()).toBe(3);
  unmount();
  // At 3 the interval would still be running without the effect's cleanup.
  expect(jest.getTimerCount()).toBe(0);
});
