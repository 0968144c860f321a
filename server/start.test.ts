/*
 * Runs a sandbox on a real port and checks it from outside with `fetch` and WebSocket clients:
 * built files, sockets, faults and a restart. All tests share one server and one temporary web
 * folder. The last test closes the server and must reopen it, so that the final clean-up has a
 * running one to close.
 */
import { upgradeWebSocket } from '@hono/node-server';
import { once } from 'node:events';
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import WebSocket from 'ws';

import { openSession } from './auth';
import { startSandbox, type RunningSandbox } from './start';

/**
 * The 32 hex digits between a dash and a dot make the web server treat this name as hashed, hence
 * `immutable` below.
 */
const script = 'entry-0123456789abcdef0123456789abcdef.js';
let webRoot: string;
let server: RunningSandbox;

beforeAll(async () => {
  webRoot = await mkdtemp(path.join(tmpdir(), 'web-'));
  await mkdir(path.join(webRoot, 'js'));
  await writeFile(path.join(webRoot, 'index.html'), '<title>The app</title>');
  // 800 repetitive bytes, which shrink far enough for the gzipped form to be kept.
  await writeFile(path.join(webRoot, 'js', script), 'start();'.repeat(100));
  server = await startSandbox({ webRoot });
  // Added before the first request, because Hono takes no new routes once its matcher is built.
  server.sandbox.app.get(
    '/ws/echo',
    upgradeWebSocket((c) => ({
      // Text comes back with the user's name, which proves who was recognised; binary data comes
      // back untouched.
      onMessage: ({ data }, socket) =>
        socket.send(data instanceof ArrayBuffer ? data : `${c.var.person.username}: ${data}`),
    })),
  );
});

afterAll(async () => {
  await server.close();
  await rm(webRoot, { recursive: true });
});

test('serves the built app beside the API', async () => {
  const get = (address: string, Accept = '*/*') => fetch(server.url + address, { headers: { Accept } });

  // `fetch` asks for gzip and unpacks it by itself, so the text below equals the original.
  const file = await get(`/js/${script}`);
  expect(file.headers.get('Cache-Control')).toMatch('immutable');
  expect(file.headers.get('Content-Encoding')).toBe('gzip');
  expect(await file.text()).toBe('start();'.repeat(100));

  // The root, an address without an extension, and one that ends like a file but is asked for as
  // HTML all get the start page.
  for (const screen of [
    await get('/'),
    await get('/space/1'),
    await get('/knowledge/notes.pdf', 'text/html'),
  ]) {
    expect(screen.headers.get('Cache-Control')).toBe('no-cache');
    expect(await screen.text()).toBe('<title>The app</title>');
  }
  expect((await get('/js/gone.js')).status).toBe(404);
  // API addresses never fall back to the start page, even when HTML is wanted.
  expect((await get('/api/nothing', 'text/html')).status).toBe(401);
  // URL parsing resolves the encoded dots, so this arrives as /etc/passwd.txt, which is no file of
  // the app.
  expect((await get('/%2e%2e/%2e%2e/etc/passwd.txt')).status).toBe(404);
});

test('opens sockets to people who are signed in', async () => {
  const token = openSession(server.sandbox.world, '13800000001');
  const withToken = `?token=${encodeURIComponent(token)}`;
  const connect = (address: string, headers = {}) =>
    new WebSocket(server.url.replace('http', 'ws') + address, { headers });

  const Cookie = `qv_token=${encodeURIComponent(token)}`;
  // The token may come in the query or in a cookie.
  for (const open of [() => connect(`/ws/echo${withToken}`), () => connect('/ws/echo', { Cookie })]) {
    const socket = open();
    await once(socket, 'open');
    socket.send('hello');
    // `once` gives the data and the binary flag, so the string reads '13800000001: hello,false'
    // and the pattern has no end anchor.
    expect(String(await once(socket, 'message'))).toMatch(/^13800000001: hello/);
    socket.send(Buffer.from([0, 255]));
    expect(await once(socket, 'message')).toEqual([Buffer.from([0, 255]), true]);
    socket.close();
  }

  const failure = async (socket: WebSocket) => String(await once(socket, 'error'));
  expect(await failure(connect('/ws/echo'))).toMatch('401');
  expect(await failure(connect(`/ws/nothing${withToken}`))).toMatch('404');
  // The same address echoed above, so the 503 can only come from the fault.
  server.sandbox.fault({ path: '/ws/*', status: 503, times: 1 });
  expect(await failure(connect(`/ws/echo${withToken}`))).toMatch('503');
});

test('drops connections, goes away and comes back with its state', async () => {
  const token = openSession(server.sandbox.world, '13800000001');
  const status = () =>
    fetch(`${server.url}/api/auth/status`, { headers: { Authorization: `Bearer ${token}` } });

  // Only one request is dropped; the next one gets through.
  server.sandbox.fault({ path: '/api/auth/status', drop: true, times: 1 });
  await expect(status()).rejects.toThrow('fetch failed');
  expect((await status()).status).toBe(200);

  const socket = new WebSocket(
    `${server.url.replace('http', 'ws')}/ws/echo?token=${encodeURIComponent(token)}`,
  );
  await once(socket, 'open');
  // The listener must be in place before the server cuts the connection, or the event would be
  // missed.
  await Promise.all([once(socket, 'close'), server.close()]);
  await expect(status()).rejects.toThrow('fetch failed');

  await server.reopen();
  // The old token still works, since the sessions outlive the closed port.
  expect(await (await status()).json()).toMatchObject({ authenticated: true });
});
