import { chromium } from '@playwright/test';

import { personAt, phone } from '../e2e/person';
import { buildApp } from '../scripts/build.mjs';
import { getChromium } from '../scripts/chromium.mjs';
import { newBot, talkOf } from '../server/agents';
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
    const bots = lengths.flatMap((length) => {
      const texts = Array.from(
        { length },
        (_, index) => `Message **${index}** with $x_{${index}} = ${index}$`,
      );
      makeChat(world, owner, `A chat of ${length}`, texts);
      // One for each run: an agent's chat that was open before is still at hand.
      return Array.from({ length: runs }, (_, run) =>
        newBot(`b${length}-${run}`, `Agent ${run} of ${length}`, { history: talkOf(texts) }),
      );
    });
    world.bots.set(owner, bots);
    const devTools = await page.context().newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });

    /** Opens each chat of a list several times. */
    async function medians(nameOf: (length: number, run: number) => string) {
      const times = lengths.map((): number[] => []);
      for (let run = 0; run < runs; run += 1) {
        for (const [index, length] of lengths.entries()) {
          const row = page.getByRole('button', { name: new RegExp(`${nameOf(length, run)}\\b`) });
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
      const [short = 1, long = 0] = times.map((all) => all.sort((one, other) => one - other)[runs >> 1] ?? 0);
      return {
        [`ms with ${lengths[0]} messages`]: Math.round(short),
        [`ms with ${lengths[1]}`]: Math.round(long),
        'times as long (aim: below 1.5)': Number((long / short).toFixed(2)),
      };
    }

    await person.tab('assistant').click();
    const tutor = await medians((length) => `^A chat of ${length}`);
    await person.follow('/agents');
    return {
      'the tutor': tutor,
      'an agent': await medians((length, run) => `^Chat Agent ${run} of ${length}`),
    };
  } finally {
    await browser.close();
    await server.close();
  }
}
