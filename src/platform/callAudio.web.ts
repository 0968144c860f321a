import { callSound, type EnglishAudioModule } from '@modules/english-audio';

export type { EnglishAudioModule };

type Listener = Parameters<EnglishAudioModule['addListener']>[1];

interface Line {
  context: AudioContext;
  microphone: MediaStream;
  playing: Set<AudioBufferSourceNode>;
  /** When all that was written so far will have been heard. */
  endsAt: number;
}

/** In seconds. A reply begins this late, so that none of its later pieces comes too late. */
const reserve = 0.11;

/** Runs in the browser's thread for sound: gathers samples, and hands them over as numbers of 16 bits. */
const captureScript = `registerProcessor('capture', class extends AudioWorkletProcessor {
  chunk = new Int16Array(${callSound.samplesPerChunk});
  length = 0;
  process([[samples = []]]) {
    for (const sample of samples) {
      this.chunk[this.length++] = Math.max(-1, Math.min(1, sample)) * 32767;
      if (this.length < this.chunk.length) continue;
      this.port.postMessage(this.chunk.slice().buffer);
      this.length = 0;
    }
    return true;
  }
});`;

const listeners = new Set<Listener>();
let line: Line | undefined;
let isMuted = false;
let counts = { captured: 0, written: 0 };

const browserAudio: EnglishAudioModule = {
  async start() {
    await this.stop();
    const microphone = await navigator.mediaDevices.getUserMedia({
      audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true },
    });
    const context = new AudioContext({ sampleRate: callSound.samplesPerSecond, latencyHint: 'interactive' });
    line = { context, microphone, playing: new Set(), endsAt: 0 };
    isMuted = false;
    counts = { captured: 0, written: 0 };
    try {
      await listen(line);
    } catch (error) {
      await this.stop();
      throw error;
    }
  },

  async stop() {
    const ended = line;
    line = undefined;
    ended?.microphone.getTracks().forEach((track) => track.stop());
    await ended?.context.close();
  },

  async write(sound) {
    if (!line) return;
    const { context, playing } = line;
    const samples = samplesOf(sound);
    if (samples.length === 0) return;
    const buffer = context.createBuffer(1, samples.length, callSound.samplesPerSecond);
    buffer.copyToChannel(samples, 0);
    const source = new AudioBufferSourceNode(context, { buffer });
    source.connect(context.destination);
    source.onended = () => playing.delete(source);
    playing.add(source);
    if (line.endsAt < context.currentTime) line.endsAt = context.currentTime + reserve;
    source.start(line.endsAt);
    line.endsAt += buffer.duration;
    counts.written += 1;
  },

  async clear() {
    if (!line) return;
    for (const source of line.playing) source.stop();
    line.playing.clear();
    line.endsAt = 0;
  },

  async setMuted(on) {
    isMuted = on;
    line?.microphone.getTracks().forEach((track) => (track.enabled = !on));
  },

  stats: async () => counts,

  addListener(_, listener) {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },
};

/** Pages that came over an open line get no microphone. */
export const findCallAudio = (): EnglishAudioModule | null =>
  'AudioWorkletNode' in globalThis && navigator.mediaDevices ? browserAudio : null;

async function listen({ context, microphone }: Line) {
  const script = URL.createObjectURL(new Blob([captureScript], { type: 'text/javascript' }));
  await context.audioWorklet.addModule(script).finally(() => URL.revokeObjectURL(script));
  const capture = new AudioWorkletNode(context, 'capture');
  capture.port.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
    if (isMuted) return;
    counts.captured += 1;
    const pcm_base64 = btoa(String.fromCharCode(...new Uint8Array(data)));
    for (const listener of listeners) listener({ pcm_base64 });
  };
  new MediaStreamAudioSourceNode(context, { mediaStream: microphone }).connect(capture);
  // Browsers run only what leads to the loudspeaker. This is silent.
  capture.connect(context.destination);
  void context.resume();
}

function samplesOf(sound: string): Float32Array<ArrayBuffer> {
  const bytes = atob(sound);
  const samples = new Float32Array(bytes.length >> 1);
  for (let index = 0; index < samples.length; index += 1) {
    const sample = bytes.charCodeAt(2 * index) | (bytes.charCodeAt(2 * index + 1) << 8);
    samples[index] = (sample > 32_767 ? sample - 65_536 : sample) / 32_768;
  }
  return samples;
}
