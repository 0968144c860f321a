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
    const isHeard = await playSound(() => prepareWordSound(word, accent), { onEnd: end }).catch(whyNot);
    if (isHeard) setSpeaking(accent);
    else end();
    return isHeard;
  }

  /** The same for who waits for the word, and is told where there is no sound. */
  async function speakOrTell(word: string, accent: Accent) {
    const isHeard = await speak(word, accent);
    setMissing(isHeard === null);
    return isHeard;
  }

  return { speak, speakOrTell, speaking, isMissing };
}

/** Browsers let nothing be heard before the first tap. The sound is there all the same. */
const whyNot = (error: unknown) =>
  error instanceof Error && error.name === 'NotAllowedError' ? false : null;
