import { chromium, type Page } from '@playwright/test';

import { personAt, phone } from '../../e2e/person';
import { buildApp } from '../../scripts/build.mjs';
import { getChromium } from '../../scripts/chromium.mjs';
import { startSandbox, type RunningSandbox } from '../../server/start';

/** About what a cheap phone is slower than this machine. */
export const slowdown = 4;

interface SlowPhone {
  page: Page;
  /** Who has signed in, and their id in the sandbox. */
  person: ReturnType<typeof personAt>;
  owner: number;
  sandbox: RunningSandbox['sandbox'];
  /** Call it when all is prepared: from then on, the phone is slow. A rate of 1 makes it quick again. */
  slowDown: (rate?: number) => Promise<void>;
}

/** Measures the built app in the hands of someone with a cheap phone. */
export async function onSlowPhone<Table>(
  measure: (phone: SlowPhone) => Promise<Table>,
  number = phone,
): Promise<Table> {
  await buildApp('web');
  const { sandbox, url, close } = await startSandbox({ webRoot: 'dist/web' });
  // What stands in a page shares its process, as on a cheap phone: only that process is slowed down.
  const args = ['--disable-site-isolation-trials'];
  const browser = await chromium.launch({ executablePath: await getChromium(), args });
  try {
    const viewport = { width: 390, height: 844 };
    const page = await browser.newPage({ baseURL: url, locale: 'en-US', viewport });
    const person = personAt(page);
    await person.enter(number);
    const owner = sandbox.world.people.find(({ username }) => username === number)?.user_id ?? 0;
    const devTools = await page.context().newCDPSession(page);
    const slowDown = async (rate = slowdown) =>
      void (await devTools.send('Emulation.setCPUThrottlingRate', { rate }));
    return await measure({ page, person, owner, sandbox, slowDown });
  } finally {
    await browser.close();
    await close();
  }
}
