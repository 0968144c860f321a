import WebSocket from 'ws';

import { openSession } from './auth';
import { startSandbox, type RunningSandbox } from './start';

/**
 * The frame whose turn it is gets lost with the line, or is the last that comes through, or does so when the app has a
 * new line. Or nothing comes through from it on, though the line looks open.
 */
type Cut = 'lost' | 'last' | 'late' | 'silent';

/** Where a line breaks: at which frame, counted from 1, that the app sends or hears. */
export interface Break {
  way: 'out' | 'in';
  cut: Cut;
  at: number;
}

/**
 * For a whole file of tests: an app's way to a sandbox of its own, whose sockets break where `breakAt` says. Time runs on
 * as soon as nothing is left to do, fast, and the same on every machine.
 */
export function breakingLine(username: string) {
  let server: RunningSandbox;
  let token = '';
  let plan: Break = { way: 'out', cut: 'last', at: 0 };
  let frames = { out: 0, in: 0 };

  class Line extends WebSocket {
    private isDead = false;

    constructor(url: string) {
      super(`${server.url.replace('http', 'ws')}${here(url)}?token=${encodeURIComponent(token)}`);
      this.on('error', () => undefined);
      Object.defineProperty(this, 'onmessage', {
        set: (hear: (event: { data: string }) => void) =>
          this.on('message', (data) => this.passes('in', String(data)) && hear({ data: String(data) })),
      });
    }

    /** Tells whether a frame comes through. */
    private passes(way: 'out' | 'in', frame: string): boolean {
      if (this.isDead) return false;
      if (/"type":"p[io]ng"/.test(frame)) return true;
      frames[way] += 1;
      if (way !== plan.way || frames[way] !== plan.at) return true;
      this.isDead = true;
      if (plan.cut === 'silent') return false;
      const isLate = plan.cut === 'late' && /"type":"(start_turn|regenerate)"/.test(frame);
      if (isLate) setTimeout(() => super.send(frame), 4000);
      // It takes a moment until the app notices.
      setTimeout(() => (isLate ? this.emit('close', 1006, Buffer.alloc(0)) : this.terminate()), 500);
      return plan.cut === 'last';
    }

    override close() {
      if (!this.isDead) super.close();
      else if (plan.cut === 'silent') this.terminate();
    }

    override send(frame: string) {
      if (this.passes('out', frame)) super.send(frame);
    }
  }

  const here = (url: string) => url.replace(/^\w+:\/\/[^/]+/, '');
  const fetch = async (url: string, init: RequestInit) => {
    const headers = { ...init.headers, Authorization: `Bearer ${token}` };
    return server.sandbox.fetch(new Request(`http://sandbox.test${here(url)}`, { ...init, headers }));
  };

  letTimeRunOn();
  beforeAll(async () => {
    server = await startSandbox();
    token = openSession(server.sandbox.world, username);
    Object.assign(global, { fetch, WebSocket: Line });
  });
  afterAll(() => server.close());

  return {
    get world() {
      return server.sandbox.world;
    },
    breakAt(next: Break) {
      plan = next;
      frames = { out: 0, in: 0 };
    },
    /** How many frames came since. */
    counts: () => ({ ...frames }),
  };
}

function letTimeRunOn() {
  let isRunning = true;
  function runOn() {
    if (!isRunning) return;
    jest.advanceTimersByTime(10);
    setImmediate(runOn);
  }
  beforeAll(() => {
    jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
    runOn();
  });
  afterAll(() => {
    isRunning = false;
    jest.useRealTimers();
  });
}
