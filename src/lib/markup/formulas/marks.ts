import type { Formula, Stretch } from './math';

/** No text can name a formula's mark, not even by entities, which are only read after control characters were removed. */
const secret = Math.random().toString(36).slice(2, 10);

/** What stands for a formula while Markdown is read around it. It holds the formula's number. */
export const mark = new RegExp(`\\x01${secret}-(\\d+)\\x02`, 'g');
export const markOf = (index: number) => `\x01${secret}-${index}\x02`;

/** Puts marks in the place of formulas. `toSource` leads from a place in the result back to the one in the text. */
export function hideMath(
  source: string,
  { formulas, breaks }: { formulas: Formula[]; breaks: Stretch[] },
  hide: (formula: Formula, source: string) => string,
) {
  const shifts: { from: number; by: number }[] = [];
  let text = '';
  let done = 0;
  function put({ start, end }: Stretch, replacement: string) {
    text += source.slice(done, start) + replacement;
    done = end;
    shifts.push({ from: text.length, by: end - text.length });
  }
  const places: (Stretch & Partial<Formula>)[] = [...formulas, ...breaks];
  for (const place of places.sort((a, b) => a.start - b.start)) {
    if (place.start < done) continue;
    const { tex, display = false } = place;
    if (tex === undefined) put(place, ' ');
    else if (!tex) put(place, display ? '' : '$$');
    else put(place, hide({ ...place, tex, display }, source.slice(place.start, place.end)));
  }
  text += source.slice(done);
  return { text, toSource: (at: number) => at + (shifts.findLast(({ from }) => from <= at)?.by ?? 0) };
}
