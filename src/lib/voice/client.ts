/*
 * Has the server turn recordings into text and text into sound, and gives failures a `VoiceError`
 * with a code that callers can act on. `transcribeAudio` goes through the upload code and picks
 * the words out of the parsed answer, while `synthesizeSpeech` gets the raw response and leaves it
 * to `toSound` to check and read it. Both hand a refusal by the server to `refused`, which chooses
 * the code.
 */
import { ask, record, RequestError } from '@/lib/http';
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
      // The answer came, but could not be parsed as JSON.
      if (error instanceof SyntaxError) throw new VoiceError('provider', 'STT returned non-JSON');
      throw new VoiceError('provider', `upload failed: ${String(error).slice(0, 160)}`);
    },
  );
  const { text } = record(answer);
  // A `text` that is no string, such as 5, counts as silence too.
  const words = typeof text === 'string' ? text.trim() : '';
  if (!words) throw new VoiceError('empty');
  return words;
}

/** A text as speech. */
export async function synthesizeSpeech(text: string): Promise<Sound> {
  try {
    return await ask('/api/voice/tts', { body: { text } }, toSound);
  } catch (error) {
    // A stream that breaks off in `readWhole` ends up here as well.
    throw error instanceof VoiceError ? error : new VoiceError('provider', 'network error');
  }
}

async function toSound(answer: Response): Promise<Sound> {
  if (!answer.ok) throw refused('TTS', answer.status, await answer.text().catch(() => ''));
  const bytes = await readWhole(answer);
  if (bytes.length === 0) throw new VoiceError('provider', 'TTS returned empty audio');
  return { bytes, extension: extensionFor(answer.headers.get('content-type') ?? '') };
}

/** Reads piece by piece: only then phones tell that an answer broke off on its way. */
async function readWhole({ body }: Response): Promise<Uint8Array<ArrayBuffer>> {
  const pieces: Uint8Array[] = [];
  const reader = body?.getReader();
  // The last read has no value, which ends the loop. Without a body there are no pieces, and
  // `toSound` refuses the empty result.
  for (let next = await reader?.read(); next?.value; next = await reader?.read()) pieces.push(next.value);

  const whole = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0));
  let end = 0;
  for (const piece of pieces) {
    whole.set(piece, end);
    end += piece.length;
  }
  return whole;
}

function refused(service: string, status: number, body: string): VoiceError {
  // Only a 400 tells silence from a missing voice, by its words; 401, 503 or 0 are `provider`.
  const code = status !== 400 ? 'provider' : /empty audio/i.test(body) ? 'empty' : 'config';
  return new VoiceError(code, `${service} failed (${status})`);
}

function extensionFor(contentType: string): string {
  if (/mpeg|mp3/.test(contentType)) return 'mp3';
  if (contentType.includes('ogg')) return 'ogg';
  return /aac|m4a/.test(contentType) ? 'm4a' : 'wav';
}
