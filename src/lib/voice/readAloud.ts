import { deleteCacheFile, writeCacheFile } from '@/platform/files';

import { synthesizeSpeech } from './client';
import { findClip, forgetClip, keepClip } from './clips';
import { playSound } from './sound';

interface Speech {
  uri: string;
  /** The path of a file that could not be kept. */
  onceOnly?: string;
}

/** Reads a text aloud, from the device where it was read before. It is one of the sounds that `playSound` plays. */
export async function synthesizeToPlayback(text: string, speakId?: string | number | null): Promise<void> {
  let speech: Speech | undefined;
  const findSpeech = async () => (speech = await speechFor(text)).uri;
  const onEnd = () => speech?.onceOnly && void deleteCacheFile(speech.onceOnly).catch(() => undefined);
  try {
    const id = speakId === undefined || speakId === null ? null : String(speakId);
    await playSound(findSpeech, { speakId: id, onEnd });
  } catch (error) {
    // What can't be played is fetched anew the next time.
    if (speech) await forgetClip(text);
    throw error;
  }
}

async function speechFor(text: string): Promise<Speech> {
  const kept = await findClip(text);
  if (kept) return { uri: kept };
  const sound = await synthesizeSpeech(text);
  try {
    return { uri: await keepClip(text, sound) };
  } catch {
    const onceOnly = `qv-tts-${Date.now()}.${sound.extension}`;
    return { uri: await writeCacheFile(onceOnly, sound.bytes), onceOnly };
  }
}
