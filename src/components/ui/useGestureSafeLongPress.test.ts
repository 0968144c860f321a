/*
 * Plays touches on several rows, whose handlers share one pending action and one timer.
 */
import { renderHook } from '@testing-library/react-native';

import { useGestureSafeLongPress } from './useGestureSafeLongPress';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a held row acts once, after the finger has lifted, and only while its screen is open', () => {
  const { result, unmount } = renderHook(useGestureSafeLongPress);
  const done: string[] = [];
  const row = (name: string) => result.current(() => done.push(name));
  const hold = (name: string) => {
    const handlers = row(name);
    handlers.onLongPress();
    return handlers;
  };

  const first = hold('first');
  jest.advanceTimersByTime(1000);
  expect(done).toEqual([]);
  first.onPressOut();
  // Only 100 of the 140 ms have passed, so lifting from the second row clears the timer of the
  // first, whose action never runs.
  jest.advanceTimersByTime(100);
  hold('second').onPressOut();
  // A tap without a long press has nothing pending and leaves the second row's timer alone.
  row('tapped').onPressOut();
  jest.advanceTimersByTime(1000);
  expect(done).toEqual(['second']);

  hold('third').onPressOut();
  unmount();
  jest.advanceTimersByTime(1000);
  expect(done).toEqual(['second']);
});
