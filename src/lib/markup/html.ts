import { type Attributes, Cleaner, closeTags, type Fate, type MarkedFormulas, names } from './cleaner';
import { showMathml } from './formulas/mathml';
import { cleanDeclarations } from './style';
import { cleanSvg } from './svg';

const elements = names(`
  a abbr address article aside b bdi bdo big blockquote br caption center cite code col colgroup dd del details dfn
  div dl dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img input ins kbd li main mark nav ol p pre
  q rp rt ruby s samp section small span strike strong sub summary sup table tbody td tfoot th thead time tr tt u ul
  var wbr`);

/** What stands in these is never shown as text. Of all other unknown elements the content stays. */
const unseen = names(`
  applet audio canvas datalist embed frameset head iframe math noembed noframes noscript object plaintext script select
  style svg template textarea title video xmp`);

/** A browser lets these close a paragraph. */
const blocks = names(`
  address article aside blockquote center details div dl figcaption figure footer h1 h2 h3 h4 h5 h6 header hr main nav
  ol p pre section summary table ul`);

/** Outside of these a browser would move the element, or close what the text stands in. */
const parents: Record<string, Set<string> | undefined> = {
  li: names('ol ul'),
  dd: names('dl'),
  dt: names('dl'),
  caption: names('table'),
  colgroup: names('table'),
  col: names('colgroup table'),
  thead: names('table'),
  tbody: names('table'),
  tfoot: names('table'),
  tr: names('table thead tbody tfoot'),
  th: names('tr'),
  td: names('tr'),
};

const everywhere = names('title lang dir style');
const attributesOf: Record<string, Set<string> | undefined> = {
  a: names('href'),
  img: names('src alt width height'),
  input: names('type checked disabled'),
  code: names('class'),
  details: names('open'),
  font: names('color'),
  ol: names('start type reversed'),
  li: names('value'),
  col: names('span'),
  td: names('align colspan rowspan'),
  th: names('align colspan rowspan'),
};

/** How the text itself looks, never where it stands. */
const styles =
  /^(?:color|background-color|font-(?:family|size|style|weight)|text-(?:align|decoration)|vertical-align)$/;

/** What the spans of a table may cover. Browsers take minutes for millions of cells, and real tables have hundreds. */
const mostSpanned = 10_000;

class HtmlCleaner extends Cleaner {
  private markup = '';
  /** How many cells the spans that are still to come may cover. */
  private room = 0;
  /** Where a drawing or a formula of its own begins. */
  private foreignAt = 0;

  clean(markup: string, formulas?: MarkedFormulas, within: readonly string[] = []) {
    // A table that earlier markup began may go on in many pieces.
    this.room = within.includes('table') ? markup.length : mostSpanned;
    this.markup = within.map((name) => `<${name}>`).join('') + markup;
    return this.read(markup, formulas, within);
  }

  protected override judge(name: string, attributes: Attributes): Fate {
    if (name === 'svg' || name === 'math') this.foreignAt = this.parser.startIndex;
    // On web pages, a typeset formula stands beside its MathML.
    if (attributes.class === 'katex-html') return 'nothing';
    if (!elements.has(name)) return unseen.has(name) ? 'nothing' : 'content';
    // Task lists show boxes. Nothing can be filled in.
    if (name === 'input' && !(attributes.type === 'checkbox' && 'disabled' in attributes)) return 'nothing';
    const misplaced =
      parents[name]?.has(this.open.at(-1) ?? '') === false ||
      (blocks.has(name) && this.open.includes('p')) ||
      (name === 'a' && (this.open.includes('a') || !isWebAddress(attributes.href ?? '')));
    return misplaced ? 'content' : 'element';
  }

  protected override end(name: string) {
    super.end(name);
    if ((name !== 'svg' && name !== 'math') || this.droppedAt < Infinity) return;
    const source = this.markup.slice(this.foreignAt, this.parser.endIndex + 1);
    this.html += name === 'svg' ? cleanSvg(source, this.formulas) : showMathml(this.formulas.restore(source));
  }

  private limitSpans({ span, colspan, rowspan, ...others }: Attributes): Attributes {
    if (!(span || colspan || rowspan)) return others;
    this.room -= Number(span ?? 1) * Number(colspan ?? 1) * Number(rowspan ?? 1);
    if (this.room < 0) return others;
    return { ...others, ...(span && { span }), ...(colspan && { colspan }), ...(rowspan && { rowspan }) };
  }

  protected override cleanAttributes(element: string, attributes: Attributes) {
    const kept: Attributes = {};
    for (const name in attributes) {
      const allowed = everywhere.has(name) || attributesOf[element]?.has(name);
      const value = allowed && cleanValue(name, attributes[name] ?? '');
      if (typeof value === 'string') kept[name] = value;
    }
    return this.limitSpans(kept);
  }
}

function cleanValue(name: string, value: string) {
  if (name === 'href') return isWebAddress(value.trim()) && value.trim();
  if (name === 'src') return isPicture(value) && value;
  if (name.endsWith('span')) return /^[1-9]\d*$/.test(value) && value;
  if (name === 'class') return /^lang(?:uage)?-\S+$/.test(value) && value;
  if (name === 'style') return cleanDeclarations(value, styles) || undefined;
  return value;
}

const isWebAddress = (url: string) => /^\s*https?:\/\//i.test(url);

/** A picture may also come with the text itself, or from beside the page. */
function isPicture(url: string) {
  const scheme = /^[a-z][a-z\d+.-]*:/i.exec(url.replace(/[\0-\x20]/g, ''))?.[0].toLowerCase();
  return !scheme || scheme === 'http:' || scheme === 'https:' || /^data:image\//i.test(url);
}

const cleaner = new HtmlCleaner();

/** Cleans one of several pieces: `within` and `open` name what stands open before and after it. */
export const cleanPiece = (markup: string, formulas: MarkedFormulas, within: readonly string[]) =>
  cleaner.clean(markup, formulas, within);

/** Markup of any origin, made harmless and whole. Marks of formulas stay in its text. */
export function cleanHtml(markup: string, formulas?: MarkedFormulas): string {
  const { html, open } = cleaner.clean(markup, formulas);
  return html + closeTags(open);
}
