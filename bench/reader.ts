/*
 * Measures whether opening a text in its middle takes longer with 1000 pages than with 10, and how
 * long a turned page takes while the server is slow. Both texts are stored with a reading position
 * halfway before the list is opened. Each run then opens a text, turns one page and back, and
 * returns to the list, so that the next run finds the same position.
 */
import { makeCollection, makeMaterial } from '../server/reading';
import { onSlowPhone, slowdown } from './phone/slow';

const lengths = [10, 1000];
const runs = 7;

export const title = `Opening a text in its middle, until that page can be read, and turning to the next page while the server takes half a second (median of ${runs}, processor slowed down ${slowdown} times)`;

export const measure = () =>
  onSlowPhone(async ({ page, person, owner, sandbox, slowDown }) => {
    const { world } = sandbox;
    for (const length of lengths) {
      const units = Array.from(
        { length },
        (_, index) => `# Page ${index + 1}\n\n${'Some **words** and $x^2$. '.repeat(40)}`,
      );
      const outline = units.map((_, index) => ({ title: `Page ${index + 1}`, level: 1, locator: index + 1 }));
      const position = { locator: length / 2, percentage: 0.5, source_anchor: '' };
      const material = makeMaterial(world, owner, { title: `Text of ${length}`, units, outline, position });
      makeCollection(world, owner, `${length} pages`, [material]);
    }
    await person.follow('/reading');
    await slowDown();

    const text = page.frameLocator('iframe');
    const opening = lengths.map((): number[] => []);
    const turning: number[] = [];
    for (let run = 0; run < runs; run += 1) {
      for (const [index, length] of lengths.entries()) {
        const row = page.getByRole('button', { name: new RegExp(`^${length} pages`) });
        await row.waitFor();
        const start = performance.now();
        await row.click();
        await text.getByRole('heading', { name: `Page ${length / 2}`, exact: true }).waitFor();
        opening[index]?.push(performance.now() - start);

        const next = text.getByRole('heading', { name: `Page ${length / 2 + 1}`, exact: true });
        await next.waitFor();
        // The delay begins only once the next heading is in the document, so a quick turn shows
        // that it came from what was already loaded.
        sandbox.fault({ path: '/api/reading/*', delayMs: 500 });
        const turn = performance.now();
        await person.button(['Next page', '']).click();
        // The turn counts as done when the heading is within 60 pixels of the frame's top. Each
        // look is a round trip to the browser, which paces the empty loop.
        while ((await next.evaluate((heading) => heading.getBoundingClientRect().top)) > 60);
        turning.push(performance.now() - turn);
        sandbox.clearFaults();
        await person.button(['Previous page', '']).click();
        await page.getByText(`${length / 2} / ${length}`, { exact: true }).waitFor();
        await person.button(['Back', '']).click();
      }
    }
    // The list for turning holds the times of both lengths: 14 values, of which index 7 is taken.
    const median = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1] ?? 0;
    const [short = 1, long = 0] = opening.map(median);
    return {
      ...Object.fromEntries(
        lengths.map((length, index) => [`${length} pages`, { ms: Math.round([short, long][index] ?? 0) }]),
      ),
      'times as long (aim: below 1.5)': { ms: Number((long / short).toFixed(2)) },
      'to the next page': { ms: Math.round(median(turning)) },
    };
  });
