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

export const test = base.extend<Fixtures>({
  // eslint-disable-next-line no-empty-pattern -- Playwright reads here what a fixture needs
  server: async ({}, provide) => {
    if (!existsSync(webRoot)) throw new Error('The app is not built yet: "npm test flows" does that first.');
    const server = await startSandbox({ port: 0, webRoot });
    await provide(server);
    await server.close();
  },
  sandbox: ({ server }, provide) => provide(server.sandbox),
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
export type { Page } from '@playwright/test';
