/*
 * Reads a folder with a built web app into memory and returns a function that answers requests
 * from there. An address is looked up among the files first; if it is unknown but looks like a
 * screen, it gets index.html, and otherwise a 404. Later changes on disk are not seen by an app
 * already loaded.
 */
import { getMimeType } from 'hono/utils/mime';
import { readdir, readFile } from 'node:fs/promises';
import path from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';

interface WebFile {
  content: Uint8Array<ArrayBuffer>;
  /** Missing where it would save little. */
  gzipped?: Uint8Array<ArrayBuffer>;
  /**
   * Sent with both forms of the file; `Vary` keeps caches from mixing them up.
   */
  headers: Record<string, string>;
}

type WebApp = (request: Request) => Response;

/**
 * Holds promises, not finished apps, so callers that come while the folder is still being read
 * share that work.
 */
const apps = new Map<string, Promise<WebApp>>();

/** Serves the built app from memory: every file is read and compressed once, also for several servers of a process. */
export function serveWebApp(root: string): Promise<WebApp> {
  const app = apps.get(root) ?? readWebApp(root);
  apps.set(root, app);
  return app;
}

async function readWebApp(root: string): Promise<WebApp> {
  const files = new Map<string, WebFile>();
  // A folder that cannot be read counts as empty and ends in the error about the missing app
  // below.
  const entries = await readdir(root, { recursive: true, withFileTypes: true }).catch(() => []);
  await Promise.all(
    entries.map(async (entry) => {
      const file = path.join(entry.parentPath, entry.name);
      // Keys look like URL paths on every platform: js\a.js on Windows becomes /js/a.js.
      const address = `/${path.relative(root, file).replaceAll(path.sep, '/')}`;
      if (entry.isFile()) files.set(address, await readWebFile(file));
    }),
  );
  const start = files.get('/index.html');
  if (!start) throw new Error(`There is no built app in ${root}`);

  return (request) => {
    const address = new URL(request.url).pathname;
    // Names with spaces or Chinese characters arrive percent-encoded, while the keys are plain.
    const file = files.get(decoded(address)) ?? (isScreen(address, request) ? start : undefined);
    if (!file) return new Response('Not found', { status: 404 });
    if (file.gzipped && request.headers.get('Accept-Encoding')?.includes('gzip')) {
      return new Response(file.gzipped, { headers: { ...file.headers, 'Content-Encoding': 'gzip' } });
    }
    return new Response(file.content, { headers: file.headers });
  };
}

async function readWebFile(file: string): Promise<WebFile> {
  const content = Uint8Array.from(await readFile(file));
  const gzipped = Uint8Array.from(await promisify(gzip)(content));
  // Such a name is taken to change with its content, so browsers may keep the file for a year;
  // others, like index.html, are checked again each time.
  const hashed = /[-.][0-9a-f]{32}[.@]/.test(path.basename(file));
  // The gzipped form must save more than a tenth: of 1000 bytes, 899 is kept and 900 is not.
  return {
    content,
    gzipped: gzipped.length < content.length * 0.9 ? gzipped : undefined,
    headers: {
      'Content-Type': getMimeType(file) ?? 'application/octet-stream',
      'Cache-Control': hashed ? 'public, max-age=31536000, immutable' : 'no-cache',
      Vary: 'Accept-Encoding',
    },
  };
}

/** The app finds its screens itself, under addresses that may end like a file's when someone named a thing so. */
const isScreen = (address: string, request: Request) =>
  !/\.\w+$/.test(address) || Boolean(request.headers.get('Accept')?.includes('text/html'));

function decoded(address: string): string {
  try {
    return decodeURIComponent(address);
  } catch {
    // A malformed escape such as '/%E0' makes decoding throw; the raw address is then looked up
    // instead.
    return address;
  }
}
