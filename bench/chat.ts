import { newBot, talkOf } from '../server/agents';
import { makeChat } from '../server/chat/sessions';
import { onSlowPhone, slowdown } from './phone/slow';

const lengths = [50, 1000];
const runs = 7;

export const title = `Opening a chat from the list, until its newest message can be read (median of ${runs}, processor slowed down ${slowdown} times)`;

export const measure = () =>
  onSlowPhone(async ({ page, person, owner, sandbox, slowDown }) => {
    const { world } = sandbox;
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
    await slowDown();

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
  });
