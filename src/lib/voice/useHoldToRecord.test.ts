/*
 * Checks that the microphone goes off once a held button is interrupted, and whether the recording
 * is then handed over or dropped. A fake recorder flips the shared `isListening`; `holdButton`
 * renders the hook, presses, and returns what a test needs to interrupt it. Callbacks that the
 * hook registered elsewhere are fetched from the mocks' last calls, so they belong to the hook
 * rendered last.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useIsFocused } from 'expo-router';
import { AppState } from 'react-native';

import { onYouthLock } from '@/lib/youth';
import { prepareRecorder } from '@/platform/recorder';

import { useHoldToRecord } from './useHoldToRecord';

jest.mock('expo-router', () => ({ useIsFocused: jest.fn(() => true) }));
// The hook returns this result from an effect, so it has to be a function that React can call as
// the cleanup.
jest.mock('@/lib/youth', () => ({ onYouthLock: jest.fn(() => () => undefined) }));
jest.mock('@/platform/files', () => ({ deleteFile: jest.fn() }));
jest.mock('@/platform/recorder', () => ({
  isMicrophoneAllowed: async () => true,
  prepareRecorder: jest.fn(),
}));

let isListening = false;
const recording = { uri: 'file:///r.m4a', name: 'r.m4a', type: 'audio/mp4', format: 'm4a' };
jest.mocked(prepareRecorder).mockImplementation(async () => ({
  start: () => void (isListening = true),
  stop: async () => {
    isListening = false;
    return recording;
  },
}));

async function holdButton(onlyWhole = false) {
  const onRecorded = jest.fn(async () => undefined);
  const addListener = jest.spyOn(AppState, 'addEventListener');
  const button = renderHook(
    ({ disabled }: { disabled: boolean }) =>
      useHoldToRecord({ onRecorded, onFailure: jest.fn(), disabled, onlyWhole }),
    { initialProps: { disabled: false } },
  );
  // The listener is looked up when this is called, not when it is defined: the hook has registered
  // it by then.
  const enterBackground = () => addListener.mock.lastCall?.[1]('background');
  // The async `act` lets the permission and the recorder's promises settle, so that recording has
  // really begun. Without the check below, a later `false` could mean that it never started.
  await act(async () => void button.result.current.press());
  expect(isListening).toBe(true);
  return { ...button, onRecorded, enterBackground };
}

type Held = Awaited<ReturnType<typeof holdButton>>;

test('where only the whole counts, what was interrupted is thrown away, and what was let go is not', async () => {
  const interrupted = await holdButton(true);
  await act(async () => interrupted.enterBackground());
  expect(isListening).toBe(false);
  expect(interrupted.onRecorded).not.toHaveBeenCalled();

  const whole = await holdButton(true);
  await act(async () => whole.result.current.letGo());
  expect(whole.onRecorded).toHaveBeenCalledTimes(1);
});

test.each<[string, (held: Held) => void, 'handed over' | 'thrown away']>([
  ['the button is disabled', ({ rerender }) => rerender({ disabled: true }), 'handed over'],
  ['the app goes into the background', ({ enterBackground }) => enterBackground(), 'handed over'],
  [
    'another screen covers the button',
    ({ rerender }) => {
      // Holds for one render only, which is enough: the effect sees `inFront` as false and
      // interrupts.
      jest.mocked(useIsFocused).mockReturnValueOnce(false);
      rerender({ disabled: false });
    },
    'handed over',
  ],
  ['the screen is gone', ({ unmount }) => unmount(), 'thrown away'],
  ['the youth limits close the app', () => jest.mocked(onYouthLock).mock.lastCall?.[0](), 'thrown away'],
])('the microphone goes off when %s', async (_, happen, fate) => {
  // `onlyWhole` is false here, so interruptions go through `letGo` and hand over; unmounting and
  // the youth lock use `drop` in either case.
  const held = await holdButton();
  await act(async () => happen(held));
  expect(isListening).toBe(false);
  expect(held.onRecorded).toHaveBeenCalledTimes(fate === 'handed over' ? 1 : 0);
});
