import { chromium } from '@playwright/test';

import { personAt, phone } from '../e2e/person';
import { buildApp } from '../scripts/build.mjs';
import { getChromium } from '../scripts/chromium.mjs';
import { makeChat } from '../server/chat/sessions';
import { startSandbox } from '../server/start';

const lengths = [50, 1000];
const runs = 7;
/** About what a cheap phone is slower than this machine. */
const slowdown = 4;

export const title = `Opening a chat from the list, until its newest message can be read (median of ${runs}, processor slowed down ${slowdown} times)`;

export async function measure() {
  await buildApp('web');
  const server = await startSandbox({ port: 0, webRoot: 'dist/web' });
  const browser = await chromium.launch({ executablePath: await getChromium() });
  const page = await browser.newPage({ baseURL: server.url, locale: 'en-US' });
  try {
    const person = personAt(page);
    await person.enter();
    const { world } = server.sandbox;
    const owner = world.people.find(({ username }) => username === phone)?.user_id ?? 0;
    for (const length of lengths) {
      const texts = Array.from(
        { length },
        (_, index) => `Message **${index}** with $x_{${index}} = ${index}$`,
      );
      makeChat(world, owner, `A chat of ${length}`, texts);
    }
    await person.tab('assistant').click();
    const devTools = await page.context().newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });

    const times = lengths.map((): number[] => []);
    for (let run = 0; run < runs; run += 1) {
      for (const [index, length] of lengths.entries()) {
        const row = page.getByRole('button', { name: new RegExp(`A chat of ${length}\\b`) });
        await row.waitFor();
        const start = performance.now();
        await row.click();
        await page
          .frameLocator('iframe')
          .getByText(`Message ${length - 1}`)
          .waitFor();
        times[index]?.push(performance.now() - start);
        await page.getByRole('button', { name: 'Back' }).click();
      }
    }
    const medians = times.map((all) => all.sort((one, other) => one - other)[runs >> 1] ?? 0);
    const [short = 1, long = 0] = medians;
    return {
      ...Object.fromEntries(
        lengths.map((length, index) => [`${length} messages`, { ms: Math.round(medians[index] ?? 0) }]),
      ),
      'times as long (aim: below 1.5)': { ms: Number((long / short).toFixed(2)) },
    };
  } finally {
    await browser.close();
    await server.close();
  }
}
