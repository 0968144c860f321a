import { AppState } from 'react-native';

import { onYouthLock } from '@/lib/youth';
import { deleteCacheFile, writeCacheFile } from '@/platform/files';
import { readySpeaker, startClip, type Clip } from '@/platform/player';

import { synthesizeSpeech } from './client';
import { findClip, forgetClip, keepClip } from './clips';

interface Reading {
  speakId: string | null;
  /** Missing while the speech is being fetched. */
  clip?: Clip;
}

type PlaybackListener = (speakId: string | null) => void;

/** What was asked for last: one for the whole app. */
let reading: Reading | null = null;
/** One for each open microphone. */
const silences = new Set<object>();
const listeners = new Set<PlaybackListener>();

/**
 * Reads a text aloud, from the device where it was read before. Done when it is heard. What is stopped or replaced
 * while it is being fetched ends without a sound and without an error.
 */
export async function synthesizeToPlayback(text: string, speakId?: string | number | null): Promise<void> {
  if (reading?.clip) stopPlayback();
  if (silences.size > 0) return notify(null);
  const own: Reading = { speakId: speakId === undefined || speakId === null ? null : String(speakId) };
  reading = own;
  try {
    const { uri, onceOnly } = await speechFor(text);
    await readySpeaker();
    if (reading !== own) return;
    own.clip = startClip(uri, () => {
      if (reading === own) stopPlayback();
      if (onceOnly) void deleteCacheFile(onceOnly).catch(() => undefined);
    });
    notify(own.speakId);
    await own.clip.started;
  } catch (error) {
    if (reading !== own) return;
    stopPlayback();
    // What can't be played is fetched anew the next time.
    if (own.clip) await forgetClip(text);
    throw error;
  }
}

export function stopPlayback(): void {
  const stopped = reading;
  if (!stopped) return;
  reading = null;
  notify(null);
  stopped.clip?.stop();
}

/** Stops what is read aloud, and lets nothing begin before the function that it gives is called. */
export function keepSilent(): () => void {
  stopPlayback();
  const silence = {};
  silences.add(silence);
  return () => void silences.delete(silence);
}

/** Tells the id of what is being read aloud from now on, null when it is over. Gives the way to end this. */
export function onPlaybackChange(listener: PlaybackListener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export const getActiveSpeakId = (): string | null => (reading?.clip ? reading.speakId : null);

function notify(speakId: string | null) {
  for (const listener of listeners) {
    try {
      listener(speakId);
    } catch (error) {
      console.error(error);
    }
  }
}

async function speechFor(text: string): Promise<{ uri: string; onceOnly?: string }> {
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

onYouthLock(stopPlayback);

// A voice that begins in the pocket surprises. One that was heard already waits until the person is back.
AppState.addEventListener('change', (state) => {
  if (state === 'background' && !reading?.clip) stopPlayback();
});
