import { useEffect, useState } from 'react';

import { prepareWordSound, type Accent } from '@/lib/english/wordSound';
import { playSound, stopPlayback } from '@/lib/voice';

/** Speaks words. What is still to be heard when its card goes never speaks over the next one. */
export function useSpeaker() {
  const [speaking, setSpeaking] = useState<Accent | null>(null);
  const [isMissing, setMissing] = useState(false);
  useEffect(() => stopPlayback, []);

  const end = (accent: Accent) => setSpeaking((now) => (now === accent ? null : now));

  /** Gives whether it was heard. */
  async function speak(word: string, accent: Accent): Promise<boolean> {
    setMissing(false);
    setSpeaking(accent);
    const sound = () => prepareWordSound(word, accent);
    const isHeard = await playSound(sound, { onEnd: () => end(accent) }).catch(() => null);
    if (isHeard) setSpeaking(accent);
    else end(accent);
    setMissing(isHeard === null);
    return isHeard === true;
  }

  return { speak, speaking, isMissing };
}
