/*
 * Turns what is said while a button is held into text. `useHoldToRecord` does the recording and
 * hands the result to `onRecorded`, which has it transcribed, passes the text on and deletes the
 * file. Errors become translated messages for `onError` or a dialog.
 */
import { useTranslation, type Translate } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { deleteFile } from '@/platform/files';
import type { Recording } from '@/platform/recorder';

import { transcribeAudio, VoiceError } from './client';
import { useHoldToRecord } from './useHoldToRecord';

interface DictationOptions {
  onTranscript: (text: string) => void;
  /** Takes what the person is to be told. Without it, a dialog tells them what became of their words. */
  onError?: (title: string, message: string) => void;
  disabled?: boolean;
}

const shortest = 1000;

/** Speech to text for a button that is held while speaking. */
export function useDictation({ onTranscript, onError, disabled }: DictationOptions) {
  const { t } = useTranslation();
  const tell = onError ?? ((title, message) => void dialog.alert(message, { title }));

  async function onRecorded(recording: Recording | null, milliseconds: number) {
    try {
      // A press of 999 ms is refused even if it left a recording, one of 1000 ms goes on. A long
      // press without a recording ends silently.
      if (milliseconds < shortest) tell(t('chat.voice_too_short'), '');
      else if (recording) onTranscript(await transcribeAudio(recording.uri, recording));
    } catch (error) {
      tell(t('chat.voice_transcribe_failed'), reasonOf(t, error));
    } finally {
      // Also runs after a short press or a failed transcription, so no path leaves the file
      // behind. A failed deletion is swallowed.
      if (recording) await deleteFile(recording.uri).catch(() => undefined);
    }
  }

  function onFailure(error: unknown) {
    onError?.(t('common.error'), `${t('chat.voice_recording_failed')}: ${String(error).slice(0, 160)}`);
  }

  return useHoldToRecord({ onRecorded, onFailure, disabled });
}

function reasonOf(t: Translate, error: unknown): string {
  if (error instanceof VoiceError && error.code === 'config') return t('chat.voice_service_unconfigured');
  if (error instanceof VoiceError && error.code === 'empty') return t('chat.voice_no_speech');
  // Anything thrown that is not an `Error` gives the general sentence without details.
  const details = error instanceof Error ? error.message.slice(0, 140) : '';
  return details ? `${t('chat.voice_service_error')}: ${details}` : t('chat.voice_service_error');
}
