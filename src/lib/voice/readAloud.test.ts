/*
 * Follows a text from `synthesizeToPlayback` through the cache, the client and the sandbox server
 * to the player. Only the player and the youth lock are mocked; `fetch` leads to the sandbox, and
 * its calls show whether a clip was fetched or found on the device. `heard` collects what the
 * listeners are told. Clips stay in the cache from one test to the next, so each test reads texts
 * of its own.
 */
import { Directory, Paths } from 'expo-file-system';
import { AppState } from 'react-native';

import { onYouthLock } from '@/lib/youth';
import { startClip } from '@/platform/player';

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { synthesizeToPlayback } from './readAloud';
import { getActiveSpeakId, keepSilent, onPlaybackChange, stopPlayback } from './sound';

jest.mock('@/lib/youth', () => ({ onYouthLock: jest.fn() }));
jest.mock('@/platform/player', () => ({ readySpeaker: jest.fn(), startClip: jest.fn() }));

const sandbox = createSandbox();
const server = jest.fn(phoneFetch(sandbox, '13800000001'));
global.fetch = server;
const speechRequests = () => server.mock.calls.filter(([url]) => String(url).endsWith('/tts')).length;

/**
 * `sound.ts` hands over these two callbacks once, while it is imported. They are picked up here
 * because `clearAllMocks` wipes the calls before the first test.
 */
const tellAppState = jest.mocked(AppState.addEventListener).mock.lastCall?.[1];
const closeByYouthLimits = jest.mocked(onYouthLock).mock.lastCall?.[0];
const stopClip = jest.fn();
const heard = jest.fn();
// Registered before `heard`, so each test also shows that a listener that throws does not keep the
// next one from being told.
onPlaybackChange(() => {
  throw new Error('A listener of a screen that is gone');
});
onPlaybackChange(heard);

/** Lets the clip that plays come to its end. */
const finishClip = () => jest.mocked(startClip).mock.lastCall?.[1]();

beforeEach(() => {
  // `notify` logs the error of the throwing listener each time.
  jest.spyOn(console, 'error').mockImplementation();
  // Comes before the mocks are cleared, or the end of the last test's sound would count for the
  // next one.
  stopPlayback();
  jest.clearAllMocks();
  jest.mocked(startClip).mockReturnValue({ started: Promise.resolve(), stop: stopClip });
});

test('a text is fetched once and then read from the device', async () => {
  await synthesizeToPlayback('Twice', 7);
  expect(getActiveSpeakId()).toBe('7');
  finishClip();
  expect(getActiveSpeakId()).toBeNull();
  await synthesizeToPlayback('Twice', 8);
  expect(heard.mock.calls).toEqual([['7'], [null], ['8']]);
  expect(speechRequests()).toBe(1);

  const [first, second] = jest.mocked(startClip).mock.calls.map(([uri]) => uri);
  expect(second).toBe(first);
  expect(first).toMatch(/qv-tts-cache\/[0-9a-f]{16}\.wav$/);
});

test('a clip that is gone, or that can not be played, is fetched anew', async () => {
  await synthesizeToPlayback('Gone');
  // The index in memory still names the clip, but its file is gone.
  new Directory(Paths.cache, 'qv-tts-cache').delete();
  await synthesizeToPlayback('Gone');
  expect(speechRequests()).toBe(2);

  // The clip is found on the device this time, so the count stays at 2. As it can't be played, it
  // is forgotten, and the next reading makes the third request.
  const started = Promise.reject(new Error('Not a sound'));
  jest.mocked(startClip).mockReturnValueOnce({ started, stop: stopClip });
  await expect(synthesizeToPlayback('Gone', 'broken')).rejects.toThrow('Not a sound');
  expect(heard).toHaveBeenLastCalledWith(null);
  await synthesizeToPlayback('Gone');
  expect(speechRequests()).toBe(3);
});

test('speech that breaks off on its way is not kept as if it were whole', async () => {
  // Reading this stream fails, whereas `arrayBuffer` below would give 9 bytes as if all were well.
  const body = new ReadableStream({
    pull(line) {
      line.enqueue(new Uint8Array(9));
      line.error(new Error('The line broke'));
    },
  });
  // On phones, only the stream tells of it.
  const broken = Object.assign(new Response(body), { arrayBuffer: async () => new ArrayBuffer(9) });
  server.mockResolvedValueOnce(broken);
  await expect(synthesizeToPlayback('Half')).rejects.toThrow('network error');
  await synthesizeToPlayback('Half');
  expect(speechRequests()).toBe(2);
});

describe('while it is being fetched', () => {
  // What interrupts, how, and what the listeners hear of it. The old text never has a clip, so its
  // id is not told. A newer text takes its place without a `null` in between, because `playSound`
  // stops only what has a clip.
  const ends: [string, () => unknown, (string | null)[]][] = [
    ['a stop', stopPlayback, [null]],
    ['a recording', keepSilent, [null]],
    ['the youth limits, which close the app,', () => closeByYouthLimits?.(), [null]],
    ['leaving the app', () => tellAppState?.('background'), [null]],
    ['a newer one', () => synthesizeToPlayback('Newer', 'new'), ['new']],
  ];

  test.each(ends)('%s keeps it from ever starting', async (name, interrupt, told) => {
    // The name makes the text a new one in each case; a text read before would come from the
    // device.
    const reading = synthesizeToPlayback(`Before ${name}`, 'old');
    const outcome = interrupt();
    await Promise.all([reading, outcome]);
    expect(heard.mock.calls.flat()).toEqual(told);
    expect(startClip).toHaveBeenCalledTimes(told.includes('new') ? 1 : 0);
    // `keepSilent` gives the function that ends the silence. Left uncalled, it would mute the
    // tests that follow.
    if (typeof outcome === 'function') outcome();
  });

  test('a failure that nobody waits for any more is not told', async () => {
    sandbox.fault({ path: '/api/voice/tts', status: 500, times: 1 });
    // The stop comes before the answer, so `playSound` finds itself replaced and swallows the
    // error. Awaiting the reading is the check: it must not reject.
    const reading = synthesizeToPlayback('Fails', 'old');
    stopPlayback();
    await reading;
  });
});

test('nothing is read aloud into an open microphone', async () => {
  await synthesizeToPlayback('Playing', 'old');
  const endSilence = keepSilent();
  expect(stopClip).toHaveBeenCalled();
  await synthesizeToPlayback('During', 'new');
  // The first `null` is the end of the old text, the second comes from `playSound` turning the new
  // one away.
  expect(heard.mock.calls).toEqual([['old'], [null], [null]]);
  endSilence();
  await synthesizeToPlayback('After', 'new');
  expect(getActiveSpeakId()).toBe('new');
});

test.each([
  [{ status: 400, body: 'Empty audio' }, 'empty'],
  [{ status: 400, body: 'No voice model' }, 'config'],
  [{ status: 503 }, 'provider'],
  [{ status: 200, body: '' }, 'provider'],
  [{ drop: true }, 'provider'],
])('the answer %j fails with the code "%s"', async (fault, code) => {
  sandbox.fault({ path: '/api/voice/tts', times: 1, ...fault });
  await expect(synthesizeToPlayback(`Fails: ${JSON.stringify(fault)}`)).rejects.toMatchObject({ code });
  // Nothing was heard, but the failure still tells `null`, so a screen that marked the text as
  // loading can take that back.
  expect(heard.mock.calls).toEqual([[null]]);
});
