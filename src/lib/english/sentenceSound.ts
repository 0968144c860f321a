import { base64ToUint8 } from '@/lib/base64';
import { onUserChange } from '@/lib/session';
import { writeCacheFile } from '@/platform/files';

import { getSentenceAudio } from './shadowClient';

const sounds = new Map<string, Promise<string>>();

// Their files go with the person.
onUserChange(() => sounds.clear());

/**
 * Fetches how a sentence sounds and gives the sound's address, once for each start of the app. It fails where there is
 * no sound yet.
 */
export function prepareSentenceSound(sentence: string): Promise<string> {
  const known = sounds.get(sentence);
  if (known) return known;
  const sound = fetchSound(sentence);
  sounds.set(sentence, sound);
  // The next tap tries anew.
  sound.catch(() => sounds.delete(sentence));
  return sound;
}

/** For a sound that could not be played: the system may have cleared its file away. */
export const forgetSentenceSound = (sentence: string) => void sounds.delete(sentence);

async function fetchSound(sentence: string): Promise<string> {
  const sound = await getSentenceAudio(sentence);
  if (!sound) throw new Error(`There is no sound of "${sentence}" yet`);
  return writeCacheFile(`eng-sent-${hashStr(sentence)}.mp3`, base64ToUint8(sound));
}

/** Up to 2³¹, from the letters of a text. */
export function hashStr(text: string): number {
  let hash = 0;
  for (let index = 0; index < text.length; index += 1) hash = (hash * 31 + text.charCodeAt(index)) | 0;
  return Math.abs(hash);
}
