import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { switchLanguage } from '@/i18n';
import { skipWordRead, submitWordRead, type WordReadResult } from '@/lib/english/readGateClient';
import { deleteFile } from '@/platform/files';
import { askForMicrophone, isMicrophoneAllowed } from '@/platform/recorder';

import { ReadGateSheet } from './ReadGateSheet';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));
jest.mock('@/lib/english/readGateClient', () => ({ skipWordRead: jest.fn(), submitWordRead: jest.fn() }));
jest.mock('@/lib/english/wordSound', () => ({ prepareWordSound: async () => 'file:///menu.mp3' }));
jest.mock('@/platform/files', () => ({
  deleteFile: jest.fn(async () => undefined),
  readBase64: async () => 'AA==',
}));
jest.mock('@/platform/player', () => ({
  readySpeaker: async () => undefined,
  startClip: () => ({ started: Promise.resolve(), stop: () => undefined }),
}));
jest.mock('@/platform/recorder', () => ({
  askForMicrophone: jest.fn(),
  isMicrophoneAllowed: jest.fn(),
  prepareRecorder: async () => ({
    start: () => undefined,
    stop: async () => ({ uri: 'file:///r.m4a', name: 'r.m4a', type: 'audio/mp4', format: 'm4a' }),
  }),
}));

const gate = { wordId: 7, word: 'menu', phonetic: '/ˈmenjuː/', stage: 'review', isPending: false } as const;
const failed: WordReadResult = { score: 40, heard_ok: false, heard: '', tip: '', passed: false, attempts: 3 };
const onDone = jest.fn();

const button = (name: RegExp) => screen.getByRole('button', { name });
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
async function hold(ms: number) {
  fireEvent(button(/^Hold to read$/), 'pressIn');
  await wait(ms);
  fireEvent(button(/^(Recording|Hold)/), 'pressOut');
  await wait(0);
}

beforeEach(async () => {
  await switchLanguage('en');
  jest.useFakeTimers();
  jest.clearAllMocks();
  jest.mocked(isMicrophoneAllowed).mockResolvedValue(true);
  jest.mocked(submitWordRead).mockResolvedValue({ ...failed, score: 90, heard_ok: true, passed: true });
  render(<ReadGateSheet gate={gate} retryLimit={3} onDone={onDone} />);
});

test('a word that was read well ends the sheet once, and nothing else can', async () => {
  expect(screen.getByText('/ˈmenjuː/')).toBeTruthy();
  await hold(100);
  const sent = {
    audioB64: 'AA==',
    format: 'm4a',
    wordId: 7,
    stage: 'review',
    durationS: 0.3,
    assisted: false,
  };
  expect(submitWordRead).toHaveBeenCalledWith(sent);
  expect(deleteFile).toHaveBeenCalledWith('file:///r.m4a');
  expect(screen.getByText('Passed!')).toBeTruthy();
  expect(screen.queryByText(/Skip/)).toBeNull();
  fireEvent(button(/^Hold to read$/), 'pressIn');
  await wait(5000);
  expect([onDone.mock.calls.length, jest.mocked(submitWordRead).mock.calls.length]).toEqual([1, 1]);
});

test('who heard the word before is marked so, and may skip it after some attempts', async () => {
  jest.mocked(submitWordRead).mockResolvedValue(failed);
  fireEvent.press(button(/^Play voice$/));
  await wait(0);
  await hold(12_000);
  expect(jest.mocked(submitWordRead).mock.lastCall?.[0]).toMatchObject({ assisted: true, durationS: 10 });
  expect(screen.getByText(/Heard “—”/)).toBeTruthy();
  jest.mocked(skipWordRead).mockRejectedValue(new Error('No network'));
  fireEvent.press(button(/^Skip/));
  await wait(0);
  expect(onDone).toHaveBeenCalledTimes(1);
});

test('a sheet that closes drops what is being recorded', async () => {
  fireEvent(button(/^Hold to read$/), 'pressIn');
  await wait(1000);
  screen.unmount();
  await wait(0);
  expect(deleteFile).toHaveBeenCalledWith('file:///r.m4a');
  expect(submitWordRead).not.toHaveBeenCalled();
});

test('nobody is kept who can not be scored', async () => {
  jest.mocked(submitWordRead).mockRejectedValueOnce(new Error('Down'));
  await hold(1000);
  expect(screen.getByRole('alert')).toHaveTextContent('Scoring failed, please try again');
  expect(button(/^Skip/)).toBeTruthy();
  screen.unmount();

  jest.mocked(isMicrophoneAllowed).mockResolvedValue(false);
  jest.mocked(askForMicrophone).mockResolvedValue(false);
  render(<ReadGateSheet gate={gate} retryLimit={3} onDone={onDone} />);
  fireEvent(button(/^Hold to read$/), 'pressIn');
  await wait(0);
  expect(screen.getByText(/read English aloud for a score/)).toBeTruthy();
  fireEvent.press(button(/^Continue$/));
  await wait(0);
  expect(screen.getByRole('alert')).toHaveTextContent(/enable microphone access/);
  expect(button(/^Skip/)).toBeTruthy();
});
