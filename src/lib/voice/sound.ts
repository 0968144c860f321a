import { AppState } from 'react-native';

import { onYouthLock } from '@/lib/youth';
import { readySpeaker, startClip, type Clip } from '@/platform/player';

interface SoundOptions {
  /** Names what is read aloud, so that it can be marked while it is heard. */
  speakId?: string | null;
  /** 0.7 is slower, at the same pitch. */
  rate?: number;
  /** What was heard is over, or was stopped. */
  onEnd?: () => void;
}

interface Sound {
  speakId: string | null;
  onEnd?: () => void;
  /** Missing while it is being fetched. */
  clip?: Clip;
}

type PlaybackListener = (speakId: string | null) => void;

/** What was asked for last: one for the whole app. */
let current: Sound | null = null;
/** One for each open microphone. */
const silences = new Set<object>();
const listeners = new Set<PlaybackListener>();

/**
 * Plays a sound from its start, in place of the one before: its address or file, or the way to find it. Done when it is
 * heard, and true then. What is stopped or replaced before that ends without a sound and without an error.
 */
export async function playSound(
  source: string | (() => Promise<string>),
  { speakId = null, rate, onEnd }: SoundOptions = {},
): Promise<boolean> {
  if (current?.clip) stopPlayback();
  if (silences.size > 0) {
    notify(null);
    return false;
  }
  const own: Sound = { speakId, onEnd };
  current = own;
  const isOver = () => current !== own;
  try {
    const uri = typeof source === 'string' ? source : await source();
    await readySpeaker();
    if (isOver()) return false;
    own.clip = startClip(uri, () => !isOver() && stopPlayback(), rate);
    notify(speakId);
    await own.clip.started;
    return true;
  } catch (error) {
    if (isOver()) return false;
    stopPlayback();
    throw error;
  }
}

export function stopPlayback(): void {
  const stopped = current;
  if (!stopped) return;
  current = null;
  notify(null);
  stopped.clip?.stop();
  if (stopped.clip) stopped.onEnd?.();
}

/** Stops what is heard, and lets nothing begin before the function that it gives is called. */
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

export const getActiveSpeakId = (): string | null => (current?.clip ? current.speakId : null);

function notify(speakId: string | null) {
  for (const listener of listeners) {
    try {
      listener(speakId);
    } catch (error) {
      console.error(error);
    }
  }
}

onYouthLock(stopPlayback);

// A voice that begins in the pocket surprises. One that was heard already waits until the person is back.
AppState.addEventListener('change', (state) => {
  if (state === 'background' && !current?.clip) stopPlayback();
});
