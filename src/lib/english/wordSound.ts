import { fileUrl } from '@/lib/http';
import { forgetPreloadedClips, preloadClip } from '@/platform/player';

import { getWordAudio } from './client';

export type Accent = 'us' | 'uk';

const sounds = new Map<string, Promise<string>>();

/**
 * Fetches the sound of a word and gives its address. Who calls it when a word appears hears it at once later, on a slow
 * network, too. It fails where there is no sound yet.
 */
export function prepareWordSound(word: string, accent: Accent): Promise<string> {
  const key = `${accent} ${word}`;
  const known = sounds.get(key);
  if (known) return known;
  const sound = fetchSound(word, accent);
  sounds.set(key, sound);
  // The next tap tries anew.
  sound.catch(() => sounds.delete(key));
  return sound;
}

async function fetchSound(word: string, accent: Accent): Promise<string> {
  const url = await getWordAudio(word, accent);
  if (!url) throw new Error(`There is no ${accent} sound of "${word}" yet`);
  const address = fileUrl(url);
  // What can't be kept is played from there.
  await preloadClip(address).catch(() => undefined);
  return address;
}

export function forgetWordSounds(): void {
  sounds.clear();
  void forgetPreloadedClips().catch(() => undefined);
}
