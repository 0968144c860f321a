import { useEffect, useState } from 'react';

import { prepareWordSound, type Accent } from '@/lib/english/wordSound';
import { playSound, stopPlayback } from '@/lib/voice';

/** Speaks words. What is still to be heard when its card goes never speaks over the next one. */
export function useSpeaker() {
  const [speaking, setSpeaking] = useState<Accent | null>(null);
  const [isMissing, setMissing] = useState(false);
  useEffect(() => stopPlayback, []);

  /** Gives whether it was heard, and null where there is no sound. */
  async function speak(word: string, accent: Accent): Promise<boolean | null> {
    const end = () => setSpeaking((now) => (now === accent ? null : now));
    setMissing(false);
    setSpeaking(accent);
    const isHeard = await playSound(() => prepareWordSound(word, accent), { onEnd: end }).catch(() => null);
    if (isHeard) setSpeaking(accent);
    else end();
    return isHeard;
  }

  /** The same for who has asked for it, and is told where there is no sound. */
  async function speakOnTap(word: string, accent: Accent) {
    setMissing((await speak(word, accent)) === null);
  }

  return { speak, speakOnTap, speaking, isMissing };
}
