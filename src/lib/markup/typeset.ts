import katex from 'katex';
import 'katex/contrib/mhchem';

import { escapeHtml } from './escape';
import type { Formula } from './math';

const kept = 1000;
/** An answer is converted more than once: while it streams, when it is whole, and when its chat is opened again. */
const typeset = new Map<string, string>();

export function typesetFormula({ tex, display, open = false }: Formula): string | undefined {
  const key = `${display}${tex}`;
  const known = typeset.get(key);
  if (known !== undefined) return known;
  const html = render(tex, display, open);
  if (open || html === undefined) return html;
  if (typeset.size >= kept) typeset.clear();
  typeset.set(key, html);
  return html;
}

/** TeX that can't be read is shown in place. Of a formula that is still being written, nothing comes until it can be read. */
function render(tex: string, display: boolean, open: boolean): string | undefined {
  try {
    return katex.renderToString(tex, {
      displayMode: display,
      throwOnError: open,
      strict: false,
      trust: ({ command, ...context }) =>
        (command === '\\href' || command === '\\url') &&
        'protocol' in context &&
        /^https?$/.test(`${context.protocol}`),
    });
  } catch {
    if (open) return undefined;
    return display
      ? `<div class="math-block">$$${escapeHtml(tex)}$$</div>`
      : `<span class="math-inline-fallback">$${escapeHtml(tex)}$</span>`;
  }
}
