import type { Formula, readMath, Stretch } from './math';

/** What stands for a formula while Markdown is read around it: a number between characters that no text holds. */
export const mark = /\x01(\d+)\x02/g;
export const markOf = (index: number) => `\x01${index}\x02`;

/** Puts marks in the place of formulas. `toSource` leads from a place in the result back to the one in the text. */
export function hideMath(
  source: string,
  { formulas, breaks }: Pick<ReturnType<typeof readMath>, 'formulas' | 'breaks'>,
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
  for (const place of [...formulas, ...breaks].sort((a, b) => a.start - b.start)) {
    if (!('tex' in place)) put(place, ' ');
    else if (!place.tex) put(place, place.display ? '' : '$$');
    else put(place, hide(place, source.slice(place.start, place.end)));
  }
  text += source.slice(done);
  return { text, toSource: (at: number) => at + (shifts.findLast(({ from }) => from <= at)?.by ?? 0) };
}
