/*
 * Plays a finger on the button of `createHoldToRecord` against a mocked recorder. Time is faked,
 * so holding the button means moving the clock on, which also lets the pending promises run.
 * Whether the microphone is on is read from the calls of `start` and `stop`. By default the
 * microphone is allowed and the recorder is ready at once; tests that need a slow, failing or
 * forbidden one change that before they press.
 */
import { closeDialog, openDialogs } from '@/lib/dialog';
import { askForMicrophone, isMicrophoneAllowed, prepareRecorder, type Recording } from '@/platform/recorder';

import { createHoldToRecord } from './holdToRecord';

jest.mock('@/platform/recorder', () => ({
  askForMicrophone: jest.fn(),
  isMicrophoneAllowed: jest.fn(),
  prepareRecorder: jest.fn(),
}));
jest.mock('@/platform/files', () => ({ deleteFile: jest.fn() }));

const recording: Recording = { uri: 'file:///r.m4a', name: 'r.m4a', type: 'audio/mp4', format: 'm4a' };
const recorder = { start: jest.fn(), stop: jest.fn(async () => recording) };
/**
 * A `start` that throws counts as a call too, so a failed recorder must also be stopped for this
 * to be false.
 */
const isListening = () => recorder.start.mock.calls.length > recorder.stop.mock.calls.length;

const onRecorded = jest.fn(async () => undefined);
const onFailure = jest.fn();

function newButton() {
  const button = createHoldToRecord();
  button.handle({ onRecorded, onFailure });
  return button;
}

beforeEach(() => {
  jest.useFakeTimers();
  // Forgets the calls but not the implementations, so `recorder.stop` still gives the recording.
  jest.clearAllMocks();
  jest.mocked(isMicrophoneAllowed).mockResolvedValue(true);
  jest.mocked(prepareRecorder).mockResolvedValue(recorder);
});

test('what is said while the button is held is handed over once it is let go', async () => {
  const button = newButton();
  void button.press();
  // A second press while one is held does nothing, which is why the recorder is prepared once.
  void button.press();
  await jest.advanceTimersByTimeAsync(1500);
  expect(isListening()).toBe(true);
  expect(button.phase.get()).toBe('recording');

  button.letGo();
  // No time passes here; this only lets the promises behind `letGo` settle.
  await jest.advanceTimersByTimeAsync(0);
  expect(isListening()).toBe(false);
  expect(onRecorded.mock.calls).toEqual([[recording, 1500]]);
  expect(button.phase.get()).toBe('idle');
  expect(prepareRecorder).toHaveBeenCalledTimes(1);
});

test('a recording ends by itself after a minute', async () => {
  void newButton().press();
  // Nobody lets go: the timer in `recordDuring` ends the press as if the finger had.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(isListening()).toBe(false);
  expect(onRecorded).toHaveBeenCalledWith(recording, 60_000);
});

test.each(['letGo', 'drop'] as const)(
  'the microphone stays off after a "%s" while it starts',
  async (end) => {
    // Each round slows down one of the two steps before the start to 500 ms, and the press ends
    // after 100 ms, in the middle of it.
    for (const slow of [isMicrophoneAllowed, prepareRecorder]) {
      const answer = slow === prepareRecorder ? recorder : true;
      jest
        .mocked<() => Promise<unknown>>(slow)
        .mockImplementationOnce(() => new Promise((resolve) => setTimeout(() => resolve(answer), 500)));
      const button = newButton();
      void button.press();
      await jest.advanceTimersByTimeAsync(100);
      button[end]();
      await jest.advanceTimersByTimeAsync(2000);
      expect(recorder.start).not.toHaveBeenCalled();
      expect(button.phase.get()).toBe('idle');
    }
    // One stop for two rounds: a press that ended during the check of the permission prepares no
    // recorder, while one that ended during the preparation has a recorder to release.
    expect(recorder.stop).toHaveBeenCalledTimes(1);
    // Letting go is told in both rounds, though nothing was said, so that the caller can react to
    // a press that was too short.
    expect(onRecorded).toHaveBeenCalledTimes(end === 'letGo' ? 2 : 0);
  },
);

test('a dropped recording goes nowhere', async () => {
  const button = newButton();
  void button.press();
  await jest.advanceTimersByTimeAsync(5000);
  button.drop();
  await jest.advanceTimersByTimeAsync(0);
  expect(isListening()).toBe(false);
  expect(onRecorded).not.toHaveBeenCalled();
});

test('a recorder that fails lets go of the microphone, and the next press works', async () => {
  // `press` logs the failure, which is expected here.
  jest.spyOn(console, 'error').mockImplementation();
  recorder.start.mockImplementationOnce(() => {
    throw new Error('In use');
  });
  const button = newButton();
  await button.press();
  expect(isListening()).toBe(false);
  expect(onFailure).toHaveBeenCalledWith(new Error('In use'));
  void button.press();
  await jest.advanceTimersByTimeAsync(0);
  expect(isListening()).toBe(true);
});

test('who is asked for the microphone records with the next press, and hears where to allow it', async () => {
  jest.mocked(isMicrophoneAllowed).mockResolvedValue(false);
  // The first press is granted the microphone, the second is denied it.
  jest.mocked(askForMicrophone).mockResolvedValueOnce(true).mockResolvedValueOnce(false);
  const button = newButton();
  await button.press();
  expect(openDialogs.get()).toEqual([]);

  // Not awaited, since this press waits for the answer to the dialog.
  void button.press();
  await jest.advanceTimersByTimeAsync(0);
  const [asked] = openDialogs.get();
  expect(asked).toMatchObject({ title: 'Microphone Permission Required', confirmText: 'Go to Settings' });
  if (asked) closeDialog(asked);
  // Not even the press that was granted the microphone records, as the finger has left the button
  // to answer.
  expect(prepareRecorder).not.toHaveBeenCalled();
});

test('a button may ask for the microphone in its own way', async () => {
  // Forbidden once only: the second press falls back to the default and is allowed.
  jest.mocked(isMicrophoneAllowed).mockResolvedValueOnce(false);
  const button = createHoldToRecord();
  const onForbidden = jest.fn();
  button.handle({ onRecorded, onFailure, onForbidden });
  await button.press();
  expect(onForbidden).toHaveBeenCalledTimes(1);
  expect(askForMicrophone).not.toHaveBeenCalled();

  void button.press();
  await jest.advanceTimersByTimeAsync(0);
  expect(isListening()).toBe(true);
});
