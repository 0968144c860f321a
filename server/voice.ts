/*
 * Stands in for speech recognition and speech output. A recording is checked for being present and
 * not empty, but its sound is never examined. Text to be spoken goes to `hum`, which builds a
 * complete WAV file in memory.
 */
import { z } from 'zod';

import { inLanguage, readBody, Refusal, type App } from './requests';

/**
 * Trimmed before the length is checked, so text of spaces alone is refused.
 */
const newSpeech = z.object({ text: z.string().trim().min(1) });

export function addVoice(app: App) {
  // Whatever is said, the sandbox understands this.
  app.post('/api/voice/stt', async (c) => {
    const { file } = await c.req.parseBody();
    // A missing field is undefined and a plain text field is a string; both are refused here.
    if (!(file instanceof File)) throw new Refusal(400, ['No recording', '没有录音']);
    if (file.size === 0) throw new Refusal(400, ['Empty audio', 'Empty audio']);
    return c.json({ text: inLanguage(c, ['How do I solve a quadratic equation?', '怎么解一元二次方程？']) });
  });

  app.post('/api/voice/tts', async (c) => {
    const { text } = await readBody(c, newSpeech);
    return new Response(hum(text), { headers: { 'Content-Type': 'audio/wav' } });
  });
}

const samplesPerSecond = 16_000;

/** A sound file with a soft tone for each character, three seconds at most. */
export function hum(text: string): ArrayBuffer {
  // Spreading splits by code point, so a simple emoji is one tone, not two.
  const tones = [...text].slice(0, 30);
  const samplesPerTone = samplesPerSecond / 10;
  // Two bytes per sample: a tone has 1600 samples or 3200 bytes, and 30 tones take 96,000.
  const size = tones.length * samplesPerTone * 2;
  const file = new DataView(new ArrayBuffer(44 + size));
  const write = (at: number, letters: string) =>
    [...letters].forEach((letter, index) => file.setUint8(at + index, letter.charCodeAt(0)));

  write(0, 'RIFF');
  // The length of everything after these first eight bytes: the 44-byte header less 8, plus the
  // samples. WAV numbers are little-endian, hence `true`.
  file.setUint32(4, 36 + size, true);
  write(8, 'WAVEfmt ');
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true); // Plain samples
  file.setUint16(22, 1, true); // on one channel
  file.setUint32(24, samplesPerSecond, true);
  file.setUint32(28, samplesPerSecond * 2, true);
  file.setUint16(32, 2, true);
  file.setUint16(34, 16, true); // of 16 bits.
  write(36, 'data');
  file.setUint32(40, size, true);

  tones.forEach((letter, index) => {
    // Between 220 and 450 Hz: 'a' has code 97, 97 % 24 is 1, so it sounds at 230 Hz.
    const pitch = 220 + (letter.charCodeAt(0) % 24) * 10;
    for (let sample = 0; sample < samplesPerTone; sample += 1) {
      // Rises from zero to 4000 mid-tone and falls again, so that neighbouring tones join without
      // a click.
      const loudness = 4000 * Math.sin((Math.PI * sample) / samplesPerTone);
      const height = loudness * Math.sin((2 * Math.PI * pitch * sample) / samplesPerSecond);
      file.setInt16(44 + (index * samplesPerTone + sample) * 2, height, true);
    }
  });
  return file.buffer;
}
