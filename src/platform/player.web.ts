import type { Clip } from './player';

export type { Clip };

export const readySpeaker = async (): Promise<void> => undefined;

/** Addresses in this page's memory, by those that they were fetched from. */
const fetched = new Map<string, string>();

/** Sounds of a server that lets no other page read them are played from its address. */
export async function preloadClip(uri: string): Promise<void> {
  if (fetched.has(uri)) return;
  const sound = await fetch(uri);
  if (sound.ok) fetched.set(uri, URL.createObjectURL(await sound.blob()));
}

export async function forgetPreloadedClips(): Promise<void> {
  fetched.forEach((address) => URL.revokeObjectURL(address));
  fetched.clear();
}

export function startClip(uri: string, onEnd: () => void, rate = 1): Clip {
  const audio = new Audio(fetched.get(uri) ?? uri);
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
