import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { forgetSentenceSound, prepareSentenceSound } from '@/lib/english/sentenceSound';
import { startClip, type Clip } from '@/platform/player';

/**
 * Speaks phrases during a call. The rest of the app's sounds are silent then, since they would change how the phone
 * hears and speaks. `hush` is told while a phrase is heard.
 */
export function usePhrase(hush: (on: boolean) => void) {
  const [spoken, setSpoken] = useState<string | null>(null);
  const [isMissing, setMissing] = useState(false);
  const current = useRef<{ clip?: Clip }>(undefined);

  function stop() {
    current.current?.clip?.stop();
    current.current = undefined;
    setSpoken(null);
    hush(false);
  }

  async function speak(phrase: string) {
    stop();
    const own: { clip?: Clip } = {};
    current.current = own;
    const isOver = () => current.current !== own;
    setMissing(false);
    setSpoken(phrase);
    try {
      const address = await prepareSentenceSound(phrase);
      if (isOver()) return;
      hush(true);
      own.clip = startClip(address, () => !isOver() && stop());
      await own.clip.started;
    } catch {
      forgetSentenceSound(phrase);
      if (isOver()) return;
      stop();
      setMissing(true);
    }
  }

  const end = useEffectEvent(stop);
  useEffect(() => () => end(), []);
  return { speak, spoken, isMissing };
}
