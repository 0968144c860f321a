/*
 * Checks the one sound that `playSound` holds for the whole app, with the player mocked. `stop`
 * and `onEnd` are shared by the tests, and their calls show what was cut off and whose end was
 * told.
 */
import { startClip } from '@/platform/player';

import { keepSilent, playSound, stopPlayback } from './sound';

jest.mock('@/lib/youth', () => ({ onYouthLock: jest.fn() }));
jest.mock('@/platform/player', () => ({ readySpeaker: jest.fn(), startClip: jest.fn() }));

const stop = jest.fn();
const onEnd = jest.fn();

beforeEach(() => {
  stopPlayback();
  jest.clearAllMocks();
  jest.mocked(startClip).mockReturnValue({ started: Promise.resolve(), stop });
});

test('a sound begins anew each time, slower if wanted, and its end is told once', async () => {
  expect(await playSound('file:///a.mp3', { rate: 0.7, onEnd })).toBe(true);
  expect(await playSound('file:///a.mp3', { onEnd })).toBe(true);
  expect(jest.mocked(startClip).mock.calls.map(([uri, , rate]) => [uri, rate])).toEqual([
    ['file:///a.mp3', 0.7],
    ['file:///a.mp3', undefined],
  ]);
  // The second call ended the first sound; the second one still plays.
  expect([stop.mock.calls.length, onEnd.mock.calls.length]).toEqual([1, 1]);

  // The clip ends by itself, which clears the current sound, so the stop after it finds nothing to
  // end.
  jest.mocked(startClip).mock.lastCall?.[1]();
  stopPlayback();
  expect(onEnd).toHaveBeenCalledTimes(2);
});

test('a sound whose address comes too late is never heard', async () => {
  // `playSound` calls the source at once, so `find` is the real resolver before the next line
  // runs.
  let find = (_: string) => {};
  const late = playSound(() => new Promise((resolve) => (find = resolve)), { onEnd });
  const endSilence = keepSilent();
  find('file:///late.mp3');
  expect(await late).toBe(false);
  expect(await playSound('file:///into-the-microphone.mp3')).toBe(false);
  // `onEnd` belongs to what was heard, and this sound never had a clip.
  expect([startClip, onEnd].map((call) => jest.mocked(call).mock.calls.length)).toEqual([0, 0]);
  endSilence();
});
