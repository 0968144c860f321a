import { escapeHtml } from './escape';
import { fillFormulas } from './formulas/fill';
import { markOf } from './formulas/marks';
import { readMath, restoreGatewayEscapes } from './formulas/math';
import { typesetFormula } from './formulas/typeset';

/** A text that is no Markdown, with its formulas typeset. Its line breaks show where the page's style keeps them. */
export function plainTextToHtml(text: string): string {
  const source = restoreGatewayEscapes(text);
  const { formulas, breaks } = readMath(source);
  const parts = [...formulas, ...breaks].toSorted((one, other) => one.start - other.start);
  const typeset: { html: string }[] = [];
  let marked = '';
  let done = 0;
  for (const part of parts) {
    marked += source.slice(done, part.start);
    marked += 'tex' in part ? markOf(typeset.push(typesetFormula(part)) - 1) : '\n';
    done = part.end;
  }
  return fillFormulas(escapeHtml(marked + source.slice(done)), typeset);
}
