import { mark } from './marks';

const signs = '，。；：、！？）】》”’」』,.;:!?)';
/** What stands right behind a formula: a unit, a full stop. */
const tail = `[%°℃'A-Za-z-]{0,12}[${signs}]{0,9}`;

/** Bold words may end between a formula and such a sign. */
export const markWithTail = new RegExp(
  `${mark.source}(?:((?:</(?:strong|em|b)>)+)([${signs}]{1,9})|(${tail}))`,
  'g',
);
export const tailAtStart = new RegExp(`^${tail}`);

const part = '<span class="katex-base">';
const opening = '<span class="katex"><span class="katex-html" aria-hidden="true">';
const ending = '</span></span>';

/**
 * A typeset formula breaks into lines between its parts, and browsers would also let its `tail` begin the next line. So
 * the last part and the tail become one piece, within bold words whose `closing` tags stand between them.
 */
export function addTail(formula: string, tail: string, closing = ''): string {
  const last = formula.lastIndexOf(part);
  if (!tail || last < 0 || !formula.startsWith('<span class="katex">')) return formula + closing + tail;
  const isWhole = last === formula.indexOf(part);
  const before = isWhole ? '' : formula.slice(0, last) + ending;
  const piece = isWhole ? formula : opening + formula.slice(last);
  const sign = closing ? `<span style="font-weight:normal">${tail}</span>` : tail;
  return `${before}<span style="white-space:nowrap">${piece}${sign}</span>${closing}`;
}
