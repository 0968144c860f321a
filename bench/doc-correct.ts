import { cornerError, drawPage, drawPageless, pageless, troubles } from '../src/lib/doc-correct/drawn-photo';
import { findPage } from '../src/lib/doc-correct/find-page';
import { proportionOf, straighten } from '../src/lib/doc-correct/straighten';

export const title = 'Photographed pages: corners within 1.5 % of the long side, and time for 2,048 pixels';

const photos = 40;
const seeds = Array.from({ length: photos }, (_, seed) => 5000 + seed);

export async function measure() {
  const rows: Record<string, Record<string, number | string>> = {};
  for (const [name, trouble] of Object.entries(troubles)) {
    const errors = seeds.map((seed) => {
      const photo = drawPage(seed, trouble);
      const page = findPage(photo.picture);
      return page ? cornerError(page.points, photo) : Infinity;
    });
    rows[name] = {
      'Right, %': share(errors.filter((error) => error <= 0.015).length),
      'Corner off by, %': Math.round(10_000 * median(errors)) / 100,
      ...timeFor(trouble),
    };
  }
  for (const kind of Object.keys(pageless) as (keyof typeof pageless)[]) {
    rows[`No page: ${kind}`] = {
      'Right, %': share(seeds.filter((seed) => !findPage(drawPageless(kind, seed))).length),
    };
  }
  return rows;
}

/** The median time to find a page and to lay it out, on one core. */
function timeFor(trouble: (typeof troubles)[string]) {
  const times = seeds.slice(0, 5).map((seed) => {
    const { picture, corners } = drawPage(seed, trouble, 2048);
    const start = performance.now();
    findPage(picture);
    const found = performance.now();
    straighten(picture, corners, proportionOf(corners, picture));
    return [found - start, performance.now() - found] as const;
  });
  return {
    'Find, ms': Math.round(median(times.map(([find]) => find))),
    'Straighten, ms': Math.round(median(times.map(([, lay]) => lay))),
  };
}

const share = (count: number) => Math.round((100 * count) / photos);
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1] ?? NaN;
