import { chromium, type Page } from '@playwright/test';

import { personAt } from '../e2e/person';
import { callSound } from '../modules/english-audio/format';
import { buildApp } from '../scripts/build.mjs';
import { getChromium } from '../scripts/chromium.mjs';
import { startSandbox } from '../server/start';

const runs = 7;
const pieceMs = 100;
const latest = 100;

export const title = `Sound in a call, whose later pieces come up to ${latest} ms late (the slowest of ${runs})`;

export async function measure() {
  await buildApp('web');
  const server = await startSandbox({ port: 0, webRoot: 'dist/web' });
  const browser = await chromium.launch({
    executablePath: await getChromium(),
    args: ['--autoplay-policy=no-user-gesture-required'],
  });
  const context = await browser.newContext({ baseURL: server.url, locale: 'en-US' });
  await context.grantPermissions(['microphone']);
  const page = await context.newPage();
  try {
    // The compiler names functions by this, and the page has none.
    await page.addInitScript('globalThis.__name = (named) => named');
    await page.addInitScript(spy);
    const line = await playServer(page);
    const { enter } = personAt(page);
    await enter();
    await page.goto('/english/call');
    await line.begun;
    const sent: number[] = [];
    const heard: number[] = [];
    const silenced: number[] = [];
    let gaps = 0;
    for (let run = 0; run < runs; run += 1) {
      sent.push(await line.timeToSend());
      const reply = await line.reply();
      heard.push(reply.heard);
      gaps += reply.gaps;
      silenced.push(reply.silenced);
    }
    const slowest = (times: number[]) => ({ ms: Math.round(Math.max(...times)) });
    return {
      'captured sound leaves (aim: 100)': slowest(sent),
      'a reply is heard after its first piece (aim: 150)': slowest(heard),
      'an interrupted reply is silent (aim: 100)': slowest(silenced),
      'gaps in replies (aim: 0)': { ms: gaps },
    };
  } finally {
    await browser.close();
    await server.close();
  }
}

interface Spied {
  /** When the loudspeaker began to sound (true) or fell silent. */
  turns: [at: number, isLoud: boolean][];
  /** Makes the microphone hear something, and tells when. */
  beep: () => number;
}
declare const spied: Spied;

/** Runs in the page: a microphone that beeps when it is told to, and an ear at the loudspeaker. */
function spy() {
  const turns: Spied['turns'] = [];
  const script = `registerProcessor('ear', class extends AudioWorkletProcessor {
    isLoud = false;
    process([[samples = []]]) {
      const isLoud = samples.some((sample) => Math.abs(sample) > 0.05);
      if (isLoud !== this.isLoud) this.port.postMessage(isLoud);
      this.isLoud = isLoud;
      return true;
    }
  });`;
  const { addModule } = AudioWorklet.prototype;
  AudioWorklet.prototype.addModule = async function (...given) {
    await addModule.call(this, URL.createObjectURL(new Blob([script], { type: 'text/javascript' })));
    return addModule.apply(this, given);
  };
  const ears = new Map<BaseAudioContext, AudioWorkletNode>();
  const connect = AudioNode.prototype.connect as (this: AudioNode, target: AudioNode) => AudioNode;
  AudioNode.prototype.connect = function (this: AudioNode, target: AudioNode) {
    if (target === this.context.destination && this instanceof AudioBufferSourceNode) {
      const ear = ears.get(this.context) ?? new AudioWorkletNode(this.context, 'ear');
      if (!ears.has(this.context)) connect.call(ear, target);
      ears.set(this.context, ear);
      ear.port.onmessage = ({ data }) => turns.push([Date.now(), data]);
      connect.call(this, ear);
    }
    return connect.call(this, target);
  } as typeof AudioNode.prototype.connect;

  let gain: GainNode | undefined;
  navigator.mediaDevices.getUserMedia = async () => {
    const room = new AudioContext();
    gain = new GainNode(room, { gain: 0 });
    const microphone = new MediaStreamAudioDestinationNode(room);
    const tone = new OscillatorNode(room, { type: 'square' });
    connect.call(tone, gain);
    connect.call(gain, microphone);
    tone.start();
    return microphone.stream;
  };
  const beep = () => {
    if (gain) gain.gain.value = 1;
    setTimeout(() => gain && (gain.gain.value = 0), 100);
    return Date.now();
  };
  Object.assign(globalThis, { spied: { turns, beep } });
}

/** Plays the server's part of a call. */
async function playServer(page: Page) {
  const piece = Buffer.alloc((callSound.samplesPerSecond / 1000) * pieceMs * 2);
  for (let at = 0; at < piece.length; at += 2) piece.writeInt16LE(at % 64 < 32 ? 9000 : -9000, at);
  let begin = () => {};
  const begun = new Promise<void>((resolve) => (begin = resolve));
  let say = (_frame: string | Buffer) => {};
  let onLoud = () => {};
  await page.routeWebSocket(/ws\/english\/speaking/, (socket) => {
    say = (frame) => socket.send(frame);
    socket.onMessage((frame) => {
      if (typeof frame !== 'string') {
        const samples = new Int16Array(Uint8Array.from(frame).buffer);
        if (samples.some((sample) => Math.abs(sample) > 3000)) onLoud();
      } else if (JSON.parse(frame).type === 'start') {
        say(JSON.stringify({ type: 'session_started', session_id: 1 }));
        begin();
      }
    });
  });
  const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

  async function timeToSend() {
    await wait(300);
    const arrived = new Promise<number>((resolve) => (onLoud = () => resolve(Date.now())));
    const start = await page.evaluate(() => spied.beep());
    return (await arrived) - start;
  }

  async function reply() {
    await page.evaluate(() => void (spied.turns.length = 0));
    const start = Date.now();
    say(JSON.stringify({ type: 'ai_partial', text: 'Well ' }));
    // Every second piece is late, and the last ones are ahead, so that there is something to interrupt.
    for (let index = 0; index < 10; index += 1) {
      await wait(start + index * pieceMs + (index % 2) * latest - Date.now());
      say(piece);
    }
    for (let index = 0; index < 10; index += 1) say(piece);
    const interrupt = page.getByRole('button', { name: 'Interrupt' });
    await page.evaluate(() =>
      addEventListener('click', () => Object.assign(spied, { tapped: Date.now() }), { capture: true }),
    );
    await interrupt.click();
    await wait(400);
    const { turns, tapped } = await page.evaluate(() => spied as Spied & { tapped: number });
    say(JSON.stringify({ type: 'ai_done', text: '' }));
    const [first = [Infinity]] = turns;
    const [last = Infinity] = turns.at(-1) ?? [];
    return { heard: first[0] - start, gaps: turns.length / 2 - 1, silenced: last - tapped };
  }
  return { begun, timeToSend, reply };
}
