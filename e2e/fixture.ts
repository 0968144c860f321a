import { expect, test as base } from '@playwright/test';
import { existsSync } from 'node:fs';
import path from 'node:path';

import { startSandbox, type RunningSandbox } from '../server/start';

interface Fixtures {
  /** A server of the test's own that serves the built app: `page.goto('/')` opens it. */
  server: RunningSandbox;
  /** That server's state, fresh for each test. */
  sandbox: RunningSandbox['sandbox'];
  /** Errors in the browser's console or on a page fail the test, but for those that match a pattern pushed here. */
  expectedErrors: RegExp[];
}

const webRoot = path.resolve(__dirname, '../dist/web');

/**
 * What Chrome 66 lacks, by its owner. Some phones show the pages inside screens with nothing newer, so every test plays
 * them without it. What diagrams need stays, since they may need a newer one.
 */
const missing = {
  Object: 'fromEntries groupBy',
  Promise: 'allSettled any try withResolvers',
  Intl: 'DisplayNames ListFormat Locale RelativeTimeFormat Segmenter',
  'Array.prototype': 'at findLast findLastIndex flat flatMap toReversed toSorted toSpliced with',
  'Uint8Array.prototype.__proto__': 'at findLast findLastIndex toReversed toSorted with',
  'String.prototype': 'at isWellFormed matchAll replaceAll toWellFormed',
  'Set.prototype': 'difference intersection isSubsetOf isSupersetOf union',
  'Blob.prototype': 'arrayBuffer stream text',
  'Element.prototype': 'getAnimations replaceChildren toggleAttribute',
  'HTMLFormElement.prototype': 'requestSubmit',
  'CanvasRenderingContext2D.prototype': 'createConicGradient reset roundRect',
  'ResizeObserverEntry.prototype': 'borderBoxSize contentBoxSize',
  window: 'Iterator OffscreenCanvas WeakRef structuredClone',
};

function takeAway(functions: typeof missing) {
  // On a busy machine this may come after the page's script, which has what it lacked by then.
  if (location.href !== 'about:srcdoc' || 'callPage' in window) return;
  for (const [path, names] of Object.entries(functions)) {
    const owner = path.split('.').reduce<object>((object, name) => Reflect.get(object, name), window);
    for (const name of names.split(' ')) Reflect.deleteProperty(owner, name);
  }
}

export const test = base.extend<Fixtures>({
  // eslint-disable-next-line no-empty-pattern -- Playwright reads here what a fixture needs
  server: async ({}, provide) => {
    if (!existsSync(webRoot)) throw new Error('The app is not built yet: "npm test flows" does that first.');
    const server = await startSandbox({ port: 0, webRoot });
    await provide(server);
    await server.close();
  },
  sandbox: ({ server }, provide) => provide(server.sandbox),
  context: async ({ context }, provide) => {
    await context.addInitScript(takeAway, missing);
    await provide(context);
  },
  baseURL: ({ server }, provide) => provide(server.url),
  expectedErrors: [
    async ({ context }, provide) => {
      const expected: RegExp[] = [];
      const errors: string[] = [];
      context.on('weberror', (event) => errors.push(String(event.error())));
      context.on('console', (message) => {
        if (message.type() === 'error') errors.push(`${message.text()} (${message.location().url})`);
      });
      await provide(expected);
      expect(errors.filter((error) => !expected.some((pattern) => pattern.test(error)))).toEqual([]);
    },
    { auto: true },
  ],
});

/** For `test.use`: the browser brings a microphone that beeps and a camera that shows a turning disc. */
export const microphone: Parameters<typeof test.use>[0] = {
  launchOptions: async ({ launchOptions }, provide) =>
    provide({
      ...launchOptions,
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    }),
};

export { expect };
export type { Locator, Page } from '@playwright/test';
