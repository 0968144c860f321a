import katex from 'katex';
import 'katex/contrib/mhchem';

import { escapeHtml } from './escape';
import { type Formula, longestFormula } from './math';

function render(tex: string, displayMode: boolean, throwOnError: boolean) {
  if (tex.length > longestFormula) throw new RangeError('The formula is too long');
  return katex.renderToString(tex, {
    displayMode,
    throwOnError,
    strict: false,
    // A formula may link to the web. Pictures, ids, classes and styles are not for it to choose.
    trust: (context) =>
      (context.command === '\\href' || context.command === '\\url') &&
      /^https?$/.test(context.protocol ?? ''),
  });
}

const capacity = 1000;
/** An answer is converted more than once: while it streams, when it is whole, and when its chat is opened again. */
const typeset = new Map<string, string>();

/** A formula as HTML. Where it can't be read, its source shows in the place of what is wrong. */
export function typesetFormula({ tex, display }: Formula): string {
  const key = `${display}${tex}`;
  const known = typeset.get(key);
  if (known !== undefined) return known;
  const html = typesetNew(tex, display);
  if (typeset.size >= capacity) typeset.clear();
  typeset.set(key, html);
  return html;
}

function typesetNew(tex: string, display: boolean) {
  try {
    return render(tex, display, false);
  } catch {
    return display
      ? `<div class="math-block">$$${escapeHtml(tex)}$$</div>`
      : `<span class="math-inline-fallback">$${escapeHtml(tex)}$</span>`;
  }
}

/** A display formula that is still being written, once there is something to read in it. */
export function typesetOpenFormula({ tex }: Formula): string | undefined {
  try {
    return render(tex, true, true);
  } catch {
    return undefined;
  }
}
