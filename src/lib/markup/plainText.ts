import { escapeHtml } from './escape';
import { readMath, restoreGatewayEscapes } from './math';
import { typesetFormula } from './typeset';

/** A text that is no Markdown, with its formulas typeset. Its line breaks show where the page's style keeps them. */
export function plainTextToHtml(text: string): string {
  const source = restoreGatewayEscapes(text);
  const { formulas, breaks } = readMath(source);
  const parts = [...formulas, ...breaks].toSorted((one, other) => one.start - other.start);
  let html = '';
  let done = 0;
  for (const part of parts) {
    html += escapeHtml(source.slice(done, part.start));
    html += 'tex' in part ? typesetFormula(part).html : '\n';
    done = part.end;
  }
  return html + escapeHtml(source.slice(done));
}
