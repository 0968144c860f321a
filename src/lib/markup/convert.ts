import { type Lexer, type Links, Parser, Renderer, type Token, type Tokens, walkTokens } from 'marked';

import { hasChinese } from '@/lib/text';

import { closeTags, type MarkedFormulas } from './cleaner';
import { diagramContainer } from './diagram';
import { escapeHtml } from './escape';
import { fillFormulas } from './formulas/fill';
import { hideMath, mark, markOf } from './formulas/marks';
import { type Formula, readCodedFormulas, readMath, type Stretch, type Surroundings } from './formulas/math';
import { plainifyFormula } from './formulas/plain';
import { showSource, typesetFormula, typesetOpenFormula } from './formulas/typeset';
import { cleanHtml, cleanPiece } from './html';
import { longestAddress, numbersOf, TextLexer } from './lexer';

/** One or more whole elements of a converted text. */
export interface Section {
  /** Where its text ends. */
  end: number;
  html: string;
  /** Nothing that follows changes it, but for definitions of its links and the end of the formula begun at `lone`. */
  final: boolean;
  lone?: number;
  /** The definitions of links up to its end. */
  links: Links;
  /** How much work may still go into the formulas after it. */
  room: number;
}

interface Context extends Surroundings {
  /** Definitions of links elsewhere in the text. */
  links?: Links;
  room?: number;
  /** The HTML of the paragraphs and cells of the last conversion, which the next one mostly finds again. */
  known?: ReadonlyMap<string, string>;
}

/** In characters of HTML. Two thousand formulas or so, or a few that are made to exhaust a phone. The rest show their source. */
const mostWork = 2_000_000;

interface MarkedFormula extends Formula {
  written: string;
  html: string;
  /** It shows its source, since those before it have used up the room. */
  isSkipped: boolean;
  /** How much work may go into those after it. */
  room: number;
}

/** Formulas are typeset when all else has been cleaned. Until then a mark stands for each. */
class Formulas implements MarkedFormulas {
  readonly list: MarkedFormula[] = [];

  constructor(private readonly roomAtStart: number) {}

  add(formula: Formula, written: string, unfinished = '') {
    const room = this.list.at(-1)?.room ?? this.roomAtStart;
    const isSkipped = room <= 0;
    const made = isSkipped || formula.open ? undefined : typesetFormula(formula);
    const html = made?.html ?? (isSkipped ? showSource(formula) : unfinished);
    this.list.push({ ...formula, written, html, isSkipped, room: room - (made?.work ?? 0) });
    return markOf(this.list.length - 1);
  }

  private replace(text: string, write: (formula: MarkedFormula) => string) {
    return text.replace(mark, (_, index) => {
      const formula = this.list[Number(index)];
      return formula ? write(formula) : '';
    });
  }

  readonly restore = (text: string) => this.replace(text, ({ written }) => written);
  readonly plainify = (text: string) => this.replace(text, ({ tex }) => plainifyFormula(tex));
  readonly fill = (html: string) => fillFormulas(html, this.list);

  /** Two lines with the same name have the same HTML. */
  readonly nameOf = (line: string) =>
    this.replace(line, ({ written, isSkipped }) => `${isSkipped ? '\x02' : '\x01'}${written}`);
}

class BlockRenderer extends Renderer {
  /** Browsers count by themselves, but not past a number that stands out, as in a list of years. */
  override list(list: Tokens.List) {
    if (!list.ordered) return super.list(list);
    const numbers = numbersOf(list);
    const [first = 1] = numbers;
    const items = list.items.map((item, index) => {
      const number = numbers[index];
      const isNext = index === 0 || number === (numbers[index - 1] ?? 0) + 1;
      const html = this.listitem(item);
      return isNext ? html : html.replace('<li>', `<li value="${number}">`);
    });
    return `<ol${first === 1 ? '' : ` start="${first}"`}>\n${items.join('')}</ol>\n`;
  }
}

/** Writes blocks around lines that are HTML already, and cleans the blocks that were written as HTML. */
class PageParser extends Parser {
  constructor(
    private readonly formulas: Formulas,
    streaming = false,
  ) {
    super({ renderer: new BlockRenderer() });
    this.renderer.code = ({ text, lang, raw }) => {
      const code = formulas.restore(text);
      const language = formulas
        .restore(lang ?? '')
        .trim()
        .split(/\s/)[0];
      // Half a diagram can't be drawn.
      const diagram = (!streaming || /[`~]{3}\s*$/.test(raw)) && diagramContainer(code, language);
      const attributes = language ? ` class="language-${escapeHtml(language)}"` : '';
      return diagram || `<pre><code${attributes}>${escapeHtml(code.replace(/\n?$/, '\n'))}</code></pre>\n`;
    };
  }

  override parse(tokens: Token[]): string {
    let html = '';
    let open: readonly string[] = [];
    for (const token of tokens) {
      const block = this.parseBlock(token, open);
      html += block.html;
      open = block.open;
    }
    return html + closeTags(open);
  }

  /** `open` names the elements that blocks of HTML have left open, before and after. */
  parseBlock(token: Token, open: readonly string[]): { html: string; open: readonly string[] } {
    if (token.type === 'html') {
      const piece = cleanPiece(token.text, this.formulas, open);
      return { ...piece, html: this.formulas.fill(piece.html) };
    }
    if (token.type === 'space' || token.type === 'def') return { html: '', open };
    // Only a paragraph ends where another block begins.
    const paragraph = open.indexOf('p');
    const around = paragraph < 0 ? open : open.slice(0, paragraph);
    return { html: closeTags(open.slice(around.length)) + super.parse([token]), open: around };
  }
}

class LineRenderer extends Renderer {
  constructor(private readonly formulas: Formulas) {
    super();
  }

  override link(token: Tokens.Link) {
    return super.link({ ...token, href: this.formulas.restore(token.href) });
  }

  /** The page marks Chinese emphasis by dots. */
  override em(token: Tokens.Em) {
    const html = super.em(token);
    return hasChinese(html) ? html.replace('<em>', '<em lang="zh">') : html;
  }

  override image(token: Tokens.Image) {
    return super.image({ ...token, href: this.formulas.restore(token.href) });
  }
}

/** A formula at the end that can't be read yet is text, until more of it has come. */
function readFormulas(source: string, surroundings: Surroundings) {
  const math = readMath(source, surroundings);
  const last = math.formulas.at(-1);
  if (!last?.open) return { math };
  const unfinished = typesetOpenFormula(last);
  if (unfinished !== undefined) return { math, unfinished };
  return { math: readMath(source, { ...surroundings, streaming: false }) };
}

/**
 * The line breaks that end a block of Markdown in the middle of a drawing, where they mean nothing. Of a drawing that
 * is still being written, nothing shows yet.
 */
function findBreaksInDrawings(source: string, code: Stretch[], streaming = false): Stretch[] {
  const breaks: Stretch[] = [];
  const drawing = /^[ \t]*<svg\s[^]*?(?:(<\/svg\s*>)|(?![^]))/gim;
  for (let match = drawing.exec(source); match; match = drawing.exec(source)) {
    const { index, 0: text, 1: end } = match;
    const around = code.find((stretch) => stretch.start <= index && index < stretch.end);
    if (around) drawing.lastIndex = around.end;
    else if (end || streaming) {
      for (const { index: at } of text.matchAll(/\n(?=[ \t]*(?:\n|<(?:style|title)\b))/gi))
        breaks.push({ start: index + at, end: index + at + 1 });
    }
  }
  return breaks;
}

/** Makes HTML of all paragraphs, headings and cells, so that their blocks have no more to do than to hold it. */
function convertLines(lexer: Lexer, formulas: Formulas, known?: ReadonlyMap<string, string>) {
  const parser = new Parser({ renderer: new LineRenderer(formulas) });
  const lines = new Map<string, string>();
  for (const { src, tokens } of lexer.inlineQueue) {
    const key = formulas.nameOf(src);
    let html = lines.get(key) ?? known?.get(key);
    if (html === undefined) {
      // What an element of HTML left open in one line is forgotten in the next.
      Object.assign(lexer.state, { inLink: false, inRawBlock: false, linkEmitted: false });
      html = formulas.fill(cleanHtml(parser.parseInline(lexer.inlineTokens(src)), formulas));
    }
    lines.set(key, html);
    tokens.push({ type: 'html', block: false, pre: false, raw: src, text: html });
  }
  return lines;
}

interface Group {
  tokens: Token[];
  html: string;
}

/** Joins blocks to whole elements. One that a block of HTML leaves open takes in what follows. */
function groupBlocks(tokens: Token[], parser: PageParser): Group[] {
  const groups: Group[] = [];
  let group: Group = { tokens: [], html: '' };
  let open: readonly string[] = [];
  tokens.forEach((token, index) => {
    const block = parser.parseBlock(token, open);
    open = block.open;
    group.tokens.push(token);
    group.html += block.html;
    const next = tokens[index + 1];
    // A blank line belongs to what it ends.
    if (!group.html || (next && (open.length > 0 || next.type === 'space'))) return;
    groups.push({ ...group, html: group.html + closeTags(open) });
    group = { tokens: [], html: '' };
  });
  return groups;
}

/** Converts a text, or a part of one. Gives nothing if a formula ends in it that has begun before. */
export function convertMarkdown(
  source: string,
  { links = {}, room = mostWork, known, ...surroundings }: Context = {},
) {
  const formulas = new Formulas(room);
  const { math, unfinished } = readFormulas(source, surroundings);
  if (math.endsEarlier) return undefined;
  const places = {
    formulas: [...math.formulas, ...readCodedFormulas(source, math.code)],
    breaks: [...math.breaks, ...findBreaksInDrawings(source, math.code, surroundings.streaming)],
  };
  const { text, toSource } = hideMath(source, places, (formula, written) =>
    formulas.add(formula, written, unfinished),
  );

  const lexer = new TextLexer();
  const { tokens } = lexer;
  Object.assign(tokens.links, links);
  lexer.blockTokens(text, tokens);
  for (const [label, link] of Object.entries(tokens.links)) {
    link.href = formulas.restore(link.href);
    link.title &&= formulas.restore(link.title);
    if (link.href.length + (link.title?.length ?? 0) > longestAddress) delete tokens.links[label];
  }
  const hasLinks = Object.keys(tokens.links).length > 0;
  const lines = convertLines(lexer, formulas, hasLinks ? undefined : known);

  let at = 0;
  let typeset = 0;
  const defined: Links = Object.assign(Object.create(null), links);
  const groups = groupBlocks(tokens, new PageParser(formulas, surroundings.streaming));
  const sections = groups.map((group): Section => {
    for (const token of group.tokens) at += token.raw.length;
    const end = toSource(at);
    const isWithin = (stretch: Stretch) => stretch.start < end && end <= stretch.end;
    const last = group.tokens.at(-1);
    while ((formulas.list[typeset]?.start ?? Infinity) < end) typeset++;
    if (hasLinks) {
      walkTokens(group.tokens, (token) => {
        const link = token.type === 'def' && tokens.links[token.tag];
        if (link) defined[token.tag] = link;
      });
    }
    return {
      end,
      html: group.html,
      // What a blank line seems to end may still go on with the next line, until that is whole.
      final:
        last?.type === 'space' &&
        /\n[ \t]*\n/.test(last.raw) &&
        text.includes('\n', at) &&
        !math.fences.some(isWithin),
      lone: math.lone.find(isWithin)?.start,
      links: { ...defined },
      room: formulas.list[typeset - 1]?.room ?? room,
    };
  });
  return { sections, links: tokens.links, known: hasLinks ? undefined : lines };
}
