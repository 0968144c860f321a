import { apiFetch, apiUrl, record, RequestError } from '@/lib/http';
import { uploadMultipart } from '@/lib/upload';
import type { Recording } from '@/platform/recorder';

import type { Sound } from './clips';

/** `provider`: the service or the way to it failed. `empty`: nothing was said. `config`: the server has no voice. */
type VoiceErrorCode = 'provider' | 'empty' | 'config';

export class VoiceError extends Error {
  override readonly name = 'VoiceError';

  constructor(
    readonly code: VoiceErrorCode,
    message: string = code,
  ) {
    super(message);
  }
}

/** What is said in a recording. Never empty: silence is an error. */
export async function transcribeAudio(
  uri: string,
  { name = 'recording.m4a', type = 'audio/mp4' }: Partial<Recording> = {},
): Promise<string> {
  const file = { uri, name, type };
  const [answer] = await uploadMultipart([{ path: '/api/voice/stt', file, fieldName: 'file' }]).catch(
    (error: unknown) => {
      if (error instanceof RequestError) throw refused('STT', error.status, error.message);
      if (error instanceof SyntaxError) throw new VoiceError('provider', 'STT returned non-JSON');
      throw new VoiceError('provider', `upload failed: ${String(error).slice(0, 160)}`);
    },
  );
  const { text } = record(answer);
  const words = typeof text === 'string' ? text.trim() : '';
  if (!words) throw new VoiceError('empty');
  return words;
}

/** A text as speech. */
export async function synthesizeSpeech(text: string): Promise<Sound> {
  const answer = await apiFetch(apiUrl('/api/voice/tts'), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ text }),
  }).catch(() => {
    throw new VoiceError('provider', 'network error');
  });
  if (!answer.ok) throw refused('TTS', answer.status, await answer.text().catch(() => ''));

  const bytes = new Uint8Array(await answer.arrayBuffer());
  if (bytes.length === 0) throw new VoiceError('provider', 'TTS returned empty audio');
  return { bytes, extension: extensionFor(answer.headers.get('content-type') ?? '') };
}

function refused(service: string, status: number, body: string): VoiceError {
  const code = status !== 400 ? 'provider' : /empty audio/i.test(body) ? 'empty' : 'config';
  return new VoiceError(code, `${service} failed (${status})`);
}

function extensionFor(contentType: string): string {
  if (/mpeg|mp3/.test(contentType)) return 'mp3';
  if (contentType.includes('ogg')) return 'ogg';
  return /aac|m4a/.test(contentType) ? 'm4a' : 'wav';
}
