import { escapeHtml } from './escape';
import { readMath, restoreGatewayEscapes } from './math';
import { addTail, tailAtStart } from './tail';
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
    done = part.end;
    if ('tex' in part) {
      const [tail = ''] = tailAtStart.exec(source.slice(done)) ?? [];
      html += addTail(typesetFormula(part).html, tail);
      done += tail.length;
    } else html += '\n';
  }
  return html + escapeHtml(source.slice(done));
}
