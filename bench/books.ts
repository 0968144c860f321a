import { bookBlock, type Block } from '../server/books/blocks';
import { newBook } from '../server/books/samples';
import { onSlowPhone, slowdown } from './phone/slow';

const runs = 9;

export const title = `Opening a chapter of a book, until its first block can be read (median of ${runs}, processor slowed down ${slowdown} times)`;

const text = (index: number, formulas: number): Block => ({
  id: `t${index}`,
  type: 'text',
  status: 'ready',
  payload: {
    content: `${index === 0 ? '## The first block' : `Block ${index}`}\n\n${'Some **words** in a line. '.repeat(12)}${Array.from({ length: formulas }, (_, n) => `$\\frac{${n}}{x_{${index}}} + \\sqrt{a^2 + b^2}$`).join(' and ')}`,
  },
});
const figures = (kind: string) =>
  Array.from({ length: 5 }, (_, index) => bookBlock(`${kind}${index}`, kind, '', ([en]) => en));

const chapters = {
  'five texts': Array.from({ length: 5 }, (_, index) => text(index, 4)),
  '60 blocks with 200 formulas, 5 diagrams and 5 charts': [
    ...Array.from({ length: 10 }, (_, index) => text(index, 4)),
    ...figures('diagram'),
    ...figures('chart'),
    ...Array.from({ length: 40 }, (_, index) => text(index + 10, 4)),
  ],
};

export const measure = () =>
  onSlowPhone(async ({ page, person, owner, sandbox, slowDown }) => {
    const { world } = sandbox;
    const pages = Object.entries(chapters).map(([name, blocks], index) => ({
      id: `p${index}`,
      title: name,
      status: 'ready',
      blocks,
      updated_at: 1,
    }));
    world.books.set(owner, [{ ...newBook('bench', 'Bench', 'en'), status: 'ready', pages }]);

    await slowDown();
    const times = pages.map((): number[] => []);
    // The first run fetches the screen itself, and does not count.
    for (let run = -1; run < runs; run += 1) {
      // In turns, since a page that has just closed still costs a little.
      const turns = [...pages.entries()];
      if (run % 2) turns.reverse();
      for (const [index, { id }] of turns) {
        const start = performance.now();
        await person.follow(`/book/bench/${id}`);
        await page.frameLocator('iframe').getByRole('heading', { name: 'The first block' }).waitFor();
        if (run >= 0) times[index]?.push(performance.now() - start);
        await page.waitForTimeout(1500);
        await person.button(['Back', '']).click();
        await page.waitForTimeout(500);
      }
    }
    const [short = 1, long = 0] = times.map((all) => all.sort((one, other) => one - other)[runs >> 1] ?? 0);
    return {
      ...Object.fromEntries(
        pages.map(({ title }, index) => [title, { ms: Math.round([short, long][index] ?? 0) }]),
      ),
      'times as long (aim: below 1.3)': { ms: Number((long / short).toFixed(2)) },
    };
  });
