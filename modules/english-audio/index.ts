import { requireOptionalNativeModule } from 'expo';

export { callSound } from './format';

/** What hears and speaks in a call. Pieces of sound are written in base64. */
export interface EnglishAudioModule {
  /** Done once the microphone and the loudspeaker work. Nothing that the loudspeaker says is captured. */
  start(): Promise<void>;
  stop(): Promise<void>;
  /** Plays this after all that was written before. */
  write(sound: string): Promise<void>;
  /** Falls silent, and forgets what was still to be played. */
  clear(): Promise<void>;
  setMuted(on: boolean): Promise<void>;
  /** Counts what was captured and played so far. */
  stats?(): Promise<unknown>;
  /** Has what other apps play pause, also outside a call, and go on afterwards. A call does it by itself. */
  pauseOthers?(on: boolean): Promise<void>;
  addListener(event: 'captured', listener: (chunk: { pcm_base64?: string }) => void): { remove(): void };
}

/** Missing in builds without the module. */
export const findEnglishAudio = () => requireOptionalNativeModule<EnglishAudioModule>('EnglishAudio');
