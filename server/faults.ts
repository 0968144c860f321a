import type { Socket } from 'node:net';
import { z } from 'zod';

import { ConnectionDropped, readBody, type App } from './requests';
import type { World } from './world';

const faultShape = z.object({
  /** The address that fails, or all that begin with it when it ends in "*". Sockets have addresses too. */
  path: z.string().startsWith('/'),
  method: z.string().optional(),
  /** Answered in place of the real answer: a text as it is, anything else as JSON. */
  status: z.int().min(200).max(599).optional(),
  body: z.unknown().optional(),
  /** Waits first. With nothing else to do, the real answer follows. */
  delayMs: z.number().optional(),
  /** Cuts the connection without an answer. */
  drop: z.boolean().optional(),
  /** How many requests fail; without it, all until the faults are cleared. */
  times: z.int().positive().optional(),
});

export type Fault = z.infer<typeof faultShape>;

export function addFaults(app: App, world: World) {
  app.post('/sandbox/faults', async (c) => {
    world.faults.push(await readBody(c, faultShape));
    return c.json({ faults: world.faults });
  });

  app.delete('/sandbox/faults', (c) => {
    world.faults = [];
    return c.json({ faults: world.faults });
  });

  app.use(async (c, next) => {
    const fault = world.faults.find(({ path, method = c.req.method }) => {
      const matches = path.endsWith('*') ? c.req.path.startsWith(path.slice(0, -1)) : c.req.path === path;
      return matches && method === c.req.method;
    });
    if (!fault) return next();

    if (fault.times) fault.times -= 1;
    if (fault.times === 0) world.faults = world.faults.filter((other) => other !== fault);

    const { delayMs, drop, status, body } = fault;
    if (delayMs) await new Promise((resolve) => setTimeout(resolve, delayMs).unref());
    if (drop) {
      if (c.env.incoming) await cut(c.env.incoming.socket);
      throw new ConnectionDropped();
    }
    if (status === undefined && body === undefined) return next();
    if (body === undefined || typeof body === 'string') return new Response(body, { status });
    return Response.json(body, { status });
  });
}

/** Browsers ask again by themselves when a kept connection ends without a word, so it ends with a senseless one. */
const cut = (socket: Socket) =>
  new Promise<void>((resolve) => {
    socket.write('dropped', () => {
      socket.destroy();
      resolve();
    });
  });
