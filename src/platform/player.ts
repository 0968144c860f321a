import { clearAllPreloadedSources, createAudioPlayer, preload, setAudioModeAsync } from 'expo-audio';

export interface Clip {
  /** Done when it is heard, or was stopped before. Fails where the device can't play it. */
  started: Promise<void>;
  stop(): void;
}

/** Call it before a clip: it is then heard on a silenced phone, too, and from the loudspeaker. */
export const readySpeaker = (): Promise<void> =>
  setAudioModeAsync({ allowsRecording: false, playsInSilentMode: true });

/** Fetches a sound into memory: a clip of the same address then begins at once. */
export const preloadClip = (uri: string): Promise<void> => preload(uri);

/** Frees the memory of all that was fetched so. */
export const forgetPreloadedClips = (): Promise<void> => clearAllPreloadedSources();

/** Plays a sound file at once. `onEnd` tells that what was heard is over. */
export function startClip(uri: string, onEnd: () => void, rate = 1): Clip {
  const player = createAudioPlayer(uri);
  if (rate !== 1) player.setPlaybackRate(rate);
  let stop = () => {};
  const started = new Promise<void>((resolve, reject) => {
    stop = () => {
      resolve();
      player.pause();
      player.remove();
      // Phones have few decoders, and would hold this one until memory is tidied up.
      player.release();
    };
    let heard = false;
    player.addListener('playbackStatusUpdate', ({ playing, didJustFinish, error }) => {
      if (error && !heard) return reject(new Error(error));
      heard ||= playing || didJustFinish;
      if (heard) resolve();
      if (didJustFinish || error) onEnd();
    });
  });
  player.play();
  return { started, stop };
}
