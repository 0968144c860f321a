import {
  AudioModule,
  getRecordingPermissionsAsync,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
} from 'expo-audio';

import { findCallAudio } from './callAudio';
import { readySpeaker } from './player';

export interface Recording {
  uri: string;
  /** What a server is told of the file. */
  name: string;
  type: string;
  /** What servers call the kind of file: "m4a" on phones. */
  format: string;
}

export interface Recorder {
  /** Only from here on is anything recorded. */
  start(): void;
  /** Lets go of the microphone at once, whatever fails. Null where nothing was recorded. */
  stop(): Promise<Recording | null>;
}

export const isMicrophoneAllowed = async () => (await getRecordingPermissionsAsync()).granted;
export const askForMicrophone = async () => (await requestRecordingPermissionsAsync()).granted;

/** Speech needs no more, and stays small on slow networks. */
const speech = {
  extension: '.m4a',
  sampleRate: 16_000,
  numberOfChannels: 1,
  bitRate: 64_000,
  isMeteringEnabled: false,
  outputFormat: 'mpeg4',
  audioEncoder: 'aac',
} as const;

/** The library has other apps pause only for sounds that it plays itself. */
const pauseOthers = async (on: boolean) =>
  findCallAudio()
    ?.pauseOthers?.(on)
    .catch(() => undefined);

export async function prepareRecorder(): Promise<Recorder> {
  await setAudioModeAsync({
    allowsRecording: true,
    playsInSilentMode: true,
    shouldRouteThroughEarpiece: false,
    interruptionMode: 'doNotMix',
  });
  // eslint-disable-next-line import/namespace -- a native module, whose classes the linter can't see
  const recorder = new AudioModule.AudioRecorder(speech);
  let started = false;

  async function release() {
    recorder.release();
    await pauseOthers(false);
    await readySpeaker().catch(() => undefined);
  }

  try {
    await pauseOthers(true);
    await recorder.prepareToRecordAsync();
  } catch (error) {
    await release();
    throw error;
  }
  return {
    start() {
      started = true;
      recorder.record();
    },
    async stop() {
      try {
        if (!started) return null;
        await recorder.stop();
        const file = { name: 'recording.m4a', type: 'audio/mp4', format: 'm4a' };
        return recorder.uri ? { uri: recorder.uri, ...file } : null;
      } finally {
        await release();
      }
    },
  };
}
