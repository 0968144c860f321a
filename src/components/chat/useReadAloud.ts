import { useEffect, useState } from 'react';

import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { onPlaybackChange, stopPlayback, synthesizeToPlayback, VoiceError } from '@/lib/voice';

/** Reads answers aloud while a screen is open. `spokenId` is the row that is being read. */
export function useReadAloud() {
  const { t } = useTranslation();
  const [spokenId, setSpokenId] = useState<string | null>(null);

  useEffect(() => {
    const unsubscribe = onPlaybackChange(setSpokenId);
    return () => {
      unsubscribe();
      stopPlayback();
    };
  }, []);

  async function speak(id: number, text: string) {
    // What was read before goes out first, and the new mark shows while its speech is being fetched.
    stopPlayback();
    setSpokenId(String(id));
    try {
      await synthesizeToPlayback(text, id);
    } catch (error) {
      const isMissing = error instanceof VoiceError && error.code === 'config';
      const message = t(isMissing ? 'chat.voice_service_unconfigured' : 'chat.voice_service_error');
      void dialog.alert(message, { title: t('chat.speak') });
    }
  }

  return { spokenId: spokenId === null ? null : Number(spokenId), speak, stop: stopPlayback };
}
