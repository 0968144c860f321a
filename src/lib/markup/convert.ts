import { Lexer, type Links, Parser, Renderer, type Tokens } from 'marked';

import { closeTags } from './cleaner';
import { diagramContainer } from './diagram';
import { escapeHtml } from './escape';
import { cleanPiece } from './html';
import { readMath } from './math';
import { typesetFormula } from './typeset';

/** One or more whole elements of a converted text. */
export interface Section {
  /** Where its text ends. */
  end: number;
  html: string;
  /** Nothing that follows can change it any more, but for definitions of its links. */
  final: boolean;
}

/**
 * Formulas and diagrams come from renderers of our own, so they are filled in when all else has been cleaned. Until
 * then a mark stands for each, made of characters that no text holds.
 */
class Inserts {
  private readonly list: { source: string; html: string }[] = [];

  add(source: string, html: string) {
    this.list.push({ source, html });
    return `\x01${this.list.length - 1}\x02`;
  }

  /** Code and attributes show what was written. */
  restore(text: string) {
    return text.replace(/\x01(\d+)\x02/g, (_, index) => this.list[Number(index)]?.source ?? '');
  }

  fill(html: string) {
    return html.replace(/<[^>]*\x01[^>]*>|\x01(\d+)\x02/g, (match, index) =>
      index === undefined
        ? match.replace(/\x01\d+\x02/g, (mark) => escapeHtml(this.restore(mark)))
        : (this.list[Number(index)]?.html ?? ''),
    );
  }
}

class PageRenderer extends Renderer {
  constructor(private readonly inserts: Inserts) {
    super();
  }

  override code(token: Tokens.Code) {
    const text = this.inserts.restore(token.text);
    const diagram = diagramContainer(text, token.lang);
    return diagram ? this.inserts.add(text, diagram) : super.code({ ...token, text });
  }

  /** Models also write formulas as code, which then hold nothing else. */
  override codespan(token: Tokens.Codespan) {
    const text = this.inserts.restore(token.text);
    const [formula] = readMath(text).formulas;
    const alone = formula && formula.start === 0 && formula.end === text.length;
    const html = alone && typesetFormula(formula);
    return html ? `<code>${this.inserts.add(text, html)}</code>` : super.codespan({ ...token, text });
  }
}

/** Puts a mark in the place of each formula. `toSource` leads from a place in the result back to the one in the text. */
function hideMath(source: string, inserts: Inserts, streaming: boolean) {
  const { formulas, breaks, fences } = readMath(source, streaming);
  const shifts: { from: number; by: number }[] = [];
  let text = '';
  let done = 0;
  function put(start: number, end: number, replacement: string) {
    text += source.slice(done, start) + replacement;
    done = end;
    shifts.push({ from: text.length, by: end - text.length });
  }
  for (const place of [...formulas, ...breaks].sort((a, b) => a.start - b.start)) {
    const { start, end } = place;
    if (!('tex' in place)) put(start, end, ' ');
    else if (!place.tex) put(start, end, place.display ? '' : '$$');
    else {
      const html = typesetFormula(place);
      if (html) put(start, end, inserts.add(source.slice(start, end), html));
    }
  }
  text += source.slice(done);
  const toSource = (at: number) => at + (shifts.findLast(({ from }) => from <= at)?.by ?? 0);
  return { text, toSource, fences };
}

/** Converts Markdown whose end may still grow. `links` are those defined elsewhere in the text; new ones are added. */
export function convertMarkdown(source: string, links: Links, streaming = false): Section[] {
  const inserts = new Inserts();
  const { text, toSource, fences } = hideMath(source, inserts, streaming);
  const lexer = new Lexer();
  Object.assign(lexer.tokens.links, links);
  const tokens = lexer.lex(text);
  Object.assign(links, tokens.links);
  const parser = new Parser({ renderer: new PageRenderer(inserts) });

  const sections: Section[] = [];
  let html = '';
  let open: string[] = [];
  let at = 0;
  tokens.forEach((token, index) => {
    at += token.raw.length;
    const piece = cleanPiece(parser.parse([token]), open);
    open = piece.open;
    html += piece.html;
    const isLast = index === tokens.length - 1;
    // An element that stays open takes in what follows. A blank line belongs to what it ends.
    if (!isLast && (open.length > 0 || tokens[index + 1]?.type === 'space')) return;
    const end = isLast ? source.length : toSource(at);
    const final =
      token.type === 'space' &&
      text.includes('\n', at) &&
      !fences.some((fence) => fence.start < end && end < fence.end);
    sections.push({ end, html: inserts.fill(html + closeTags(open)), final });
    html = '';
  });
  return sections;
}
