import type { Clip } from './player';

export type { Clip };

export const readySpeaker = async (): Promise<void> => undefined;

/** Sounds in this page's memory, ready to play, by the addresses that they were fetched from. */
const fetched = new Map<string, HTMLAudioElement>();

/** Sounds of a server that lets no other page read them are played from its address. */
export async function preloadClip(uri: string): Promise<void> {
  if (fetched.has(uri)) return;
  const sound = await fetch(uri);
  if (!sound.ok) return;
  const audio = new Audio(URL.createObjectURL(await sound.blob()));
  audio.preload = 'auto';
  fetched.set(uri, audio);
}

export async function forgetPreloadedClips(): Promise<void> {
  fetched.forEach((audio) => URL.revokeObjectURL(audio.src));
  fetched.clear();
}

export function startClip(uri: string, onEnd: () => void, rate = 1): Clip {
  const audio = fetched.get(uri) ?? new Audio(uri);
  audio.currentTime = 0;
  audio.playbackRate = rate;
  let stopped = false;
  audio.onended = onEnd;
  const started = audio.play().catch((error: unknown) => {
    if (!stopped) throw error;
  });
  return {
    started,
    stop() {
      stopped = true;
      audio.pause();
    },
  };
}
