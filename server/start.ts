import { serve, type ServerType } from '@hono/node-server';
import type { Socket } from 'node:net';
import { WebSocketServer } from 'ws';

import { createSandbox, type Sandbox } from './sandbox';
import { serveWebApp } from './web';

interface Options {
  /** Any free port, unless told. */
  port?: number;
  host?: string;
  /** The folder of the built app, served at the same address as the API. */
  webRoot?: string;
}

export interface RunningSandbox {
  url: string;
  sandbox: Sandbox;
  /** Cuts every connection and answers no more. */
  close(): Promise<void>;
  /** Answers again after `close`, at the same address and with the same state. */
  reopen(): Promise<void>;
}

export async function startSandbox(options: Options = {}): Promise<RunningSandbox> {
  const { host = '127.0.0.1', webRoot } = options;
  const sandbox = createSandbox();
  const webApp = webRoot === undefined ? undefined : await serveWebApp(webRoot);
  const connections = new Set<Socket>();
  let server: ServerType;

  const open = (port: number) =>
    new Promise<number>((resolve, reject) => {
      server = serve(
        {
          port,
          hostname: host,
          fetch: (request, connection) =>
            webApp && !isServerAddress(request.url) ? webApp(request) : sandbox.fetch(request, connection),
          websocket: { server: new WebSocketServer({ noServer: true }) },
          overrideGlobalObjects: false,
        },
        (address) => resolve(address.port),
      );
      server.once('error', reject);
      server.on('connection', (socket: Socket) => {
        connections.add(socket);
        socket.once('close', () => connections.delete(socket));
      });
    });

  const port = await open(options.port ?? 0);
  return {
    url: `http://${host}:${port}`,
    sandbox,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        for (const socket of connections) socket.destroy();
      }),
    reopen: async () => void (await open(port)),
  };
}

const isServerAddress = (url: string) => /^\/(api|ws|sandbox)(\/|$)/.test(new URL(url).pathname);
