import { useEffect, useState } from 'react';

import { forgetSentenceSound, prepareSentenceSound } from '@/lib/english/sentenceSound';
import { playSound, stopPlayback } from '@/lib/voice';

/** Lets someone hear how a sentence sounds, before they read it. */
export function useModel(sentence: string) {
  const [isPlaying, setPlaying] = useState(false);
  const [isMissing, setMissing] = useState(false);

  useEffect(() => {
    // So that it is heard at once when it is asked for.
    prepareSentenceSound(sentence).catch(() => undefined);
    return stopPlayback;
  }, [sentence]);

  async function play(rate: number) {
    const end = () => setPlaying(false);
    setMissing(false);
    setPlaying(true);
    try {
      const isHeard = await playSound(() => prepareSentenceSound(sentence), { rate, onEnd: end });
      if (!isHeard) end();
    } catch {
      forgetSentenceSound(sentence);
      end();
      setMissing(true);
    }
  }

  return { play, isPlaying, isMissing };
}
