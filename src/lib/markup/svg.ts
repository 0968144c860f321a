/*
 * Rewrites the markup of a drawing so that listed elements and attributes remain, and ids, classes
 * and animation names carry a prefix of its own. `cleanSvg` checks how the text begins and hands
 * it to one shared cleaner, whose overridden methods decide on elements, attributes, text and end
 * tags while `read` goes through the markup. Alongside the HTML they build a tree of what is drawn
 * and gather the confined style sheets. Both go to `countDrawn` at the end, and a drawing that
 * exceeds the limit becomes an empty string.
 */
import { type Attributes, Cleaner, closeTags, type Fate, type MarkedFormulas, names } from './cleaner';
import { countDrawn, type Drawn } from './drawn';
import { cleanDeclarations, confineRules, renameReferences, staysInside } from './style';

const elements = names(`
  a animate animatemotion animatetransform circle clippath defs desc ellipse feblend fecolormatrix
  fecomponenttransfer fecomposite feconvolvematrix fediffuselighting fedisplacementmap fedistantlight fedropshadow
  feflood fefunca fefuncb fefuncg fefuncr fegaussianblur femerge femergenode femorphology feoffset fepointlight
  fespecularlighting fespotlight fetile feturbulence filter g image line lineargradient marker mask mpath path pattern
  polygon polyline radialgradient rect stop style svg switch symbol text textpath title tspan use`);

/**
 * `judge` looks here first, so these get the fate `nothing` wherever they stand.
 */
const unseen = names('audio embed foreignobject handler iframe object script set video');

/**
 * Names must match exactly, so `onload` is dropped for not being listed. `moved` uses the list
 * too: an animation may not target an attribute that is missing here.
 */
const attributesKept = names(`
  accumulate additive alignment-baseline amplitude aria-hidden aria-label attributename azimuth basefrequency
  baseline-shift begin bias by calcmode class clip-path clip-rule clippathunits color color-interpolation
  color-interpolation-filters cx cy d diffuseconstant direction display divisor dominant-baseline dur dx dy edgemode
  elevation end exponent fill fill-opacity fill-rule filter filterunits flood-color flood-opacity font-family font-size
  font-size-adjust font-stretch font-style font-variant font-weight fr from fx fy gradienttransform gradientunits
  height href id image-rendering in in2 intercept k1 k2 k3 k4 kernelmatrix kernelunitlength keypoints keysplines
  keytimes lengthadjust letter-spacing lighting-color limitingconeangle marker-end marker-mid marker-start markerheight
  markerunits markerwidth mask mask-type maskcontentunits maskunits max min mode numoctaves offset opacity operator
  order orient overflow paint-order path pathlength patterncontentunits patterntransform patternunits points
  pointsatx pointsaty pointsatz preservealpha preserveaspectratio primitiveunits r radius refx refy repeatcount
  repeatdur restart result role rotate rx ry scale seed shape-rendering side slope specularconstant specularexponent
  spreadmethod startoffset stddeviation stitchtiles stop-color stop-opacity stroke stroke-dasharray stroke-dashoffset
  stroke-linecap stroke-linejoin stroke-miterlimit stroke-opacity stroke-width style surfacescale tablevalues targetx
  targety text-anchor text-decoration text-rendering textlength to transform transform-origin type values vector-effect
  viewbox visibility width word-spacing writing-mode x x1 x2 xchannelselector xlink:href xml:space y y1 y2
  ychannelselector z`);

/** All that paints and moves. What would take the drawing out of its place is missing. */
const styles =
  /^(?:--[\w-]+|(?:fill|stroke|stop|flood|lighting|font|text|letter|word|line|color|background|border|opacity|visibility|display|overflow|cursor|paint|marker|clip|mask|filter|transform|animation|transition|vector|dominant|alignment|baseline|shape|image|mix|writing|direction|offset|d|r|rx|ry|cx|cy|x|y|width|height|max|min)(?:-[a-z-]+)?)$/;

/** Phones take a second for about as much. */
const mostDrawn = 20_000;

/**
 * Takes `800px` and `30.5`, but neither `100%` nor `2em`, which say nothing about the drawing's
 * own units.
 */
const pixels = /^\s*(\d+(?:\.\d+)?)(?:px)?\s*$/;

/** Ids and classes are the page's own, so the drawing's get names that begin with its `scope`. */
class SvgCleaner extends Cleaner {
  private scope = '';
  private offered: readonly string[] = [];
  /**
   * Text of the style element being read, gathered until its end tag.
   */
  private rules = '';
  /** The style sheets as they were written anew. */
  private sheets = '';
  private drawings: Drawn[] = [];
  /** The elements of `open`. */
  private within: Drawn[] = [];

  /**
   * The cleaner is reused, so whatever the last drawing gathered has to be emptied before `read`
   * starts.
   */
  clean(markup: string, formulas?: MarkedFormulas, offered: readonly string[] = []) {
    this.offered = offered;
    // Taken from the source with its formulas restored, so the name follows what was written and
    // not the marks in its place.
    this.scope = `svg-${digest(formulas ? formulas.restore(markup) : markup)}`;
    this.rules = this.sheets = '';
    this.drawings = [];
    const { html, open } = this.read(markup, formulas);
    // The sheets are counted too, since a class can bring in a mask or filter. Exactly 20,000
    // still passes.
    return countDrawn(this.drawings, this.sheets) > mostDrawn ? '' : html + closeTags(open);
  }

  protected override judge(name: string, attributes: Attributes): Fate {
    if (unseen.has(name)) return 'nothing';
    const parent = this.open.at(-1);
    if (!elements.has(name) || (!parent && name !== 'svg')) return 'content';
    // A browser reads what stands in these two as HTML, so it may only be text.
    if (parent === 'title' || parent === 'desc') return 'content';
    // An `animate` of `r` stays, while one of `href` goes: it would set a value that `cleanLink`
    // has not seen.
    const target = attributes.attributename?.toLowerCase();
    return target && !moved(target) ? 'nothing' : 'element';
  }

  protected override cleanAttributes(element: string, attributes: Attributes) {
    const kept: Attributes = {};
    for (const name in attributes) {
      // `false` stands for a name or value that is refused. An empty string is a valid value and
      // is kept, hence the check of the type.
      const value = attributesKept.has(name) && this.cleanValue(element, name, attributes[name] ?? '');
      if (typeof value === 'string') kept[name === 'xlink:href' ? 'href' : name] = value;
    }
    // The tree shares the object `kept`, so the viewbox and class that a root gets below count as
    // well.
    const drawn = { name: element, attributes: kept, children: [] };
    // The element itself is not in `open` yet, so its depth equals the length. A `rect` in a `g`
    // in the `svg` has depth 2 and finds its parent at index 1.
    const parent = this.within[this.open.length - 1];
    (this.open.length > 0 && parent ? parent.children : this.drawings).push(drawn);
    this.within[this.open.length] = drawn;
    if (this.open.length > 0) return kept;
    // A drawing that names only its size would be cut off on small screens, not made smaller.
    const width = pixels.exec(kept.width ?? '')?.[1];
    const height = pixels.exec(kept.height ?? '')?.[1];
    if (width && height) kept.viewbox ??= `0 0 ${width} ${height}`;
    // The confined rules select by this class; without it on the root none of them would apply.
    kept.class = `${this.scope} ${kept.class ?? ''}`.trim();
    return kept;
  }

  private cleanValue(element: string, name: string, value: string) {
    if (name === 'id') return this.own(value.trim());
    if (name === 'class') {
      const classes = value.split(/\s+/).filter(Boolean);
      // An offered class stays under its plain name beside the prefixed one: with `bar` offered,
      // `bar a` becomes `bar OWN-bar OWN-a`, where `OWN` is the scope.
      return [...this.offered.filter((one) => classes.includes(one)), ...classes.map(this.own)].join(' ');
    }
    if (name === 'style') return cleanDeclarations(value, styles, this.scope);
    // Renames the id before an event, so `b.click` becomes `OWN-b.click`. A time such as `0.5s`
    // starts with a digit and is left alone.
    if (name === 'begin' || name === 'end')
      return value.replace(/(?<![\w-])[a-z_][\w-]*(?=\.[a-z])/gi, this.own);
    if (name === 'href' || name === 'xlink:href') return this.cleanLink(element, value.trim());
    // A label is prose and may contain `//`; in other values that is a reason to drop the
    // attribute.
    return (name === 'aria-label' || staysInside(value)) && renameReferences(value, this.scope);
  }

  /**
   * A refused address gives `false`, which drops the attribute and leaves the element.
   */
  private cleanLink(element: string, url: string) {
    if (url.startsWith('#')) return `#${this.own(url.slice(1))}`;
    const allowed =
      (element === 'a' && /^https?:\/\//i.test(url)) ||
      (element === 'image' && /^(?:https?:\/\/|data:image\/)/i.test(url));
    return allowed && url;
  }

  /**
   * An arrow function, because it is handed to `map` and `replace` without its object. It reads
   * `scope` at each call, so it follows the current drawing.
   */
  private readonly own = (name: string) => `${this.scope}-${name}`;

  protected override addText(text: string) {
    // A sheet is held back whole, because rules can't be confined in fragments. Text outside of
    // the root is dropped.
    if (this.open.at(-1) === 'style') this.rules += this.formulas.restore(text);
    else if (this.open.length > 0) super.addText(this.formulas.plainify(text));
  }

  protected override end(name: string) {
    if (name === 'style' && this.open.at(-1) === 'style') {
      const css = this.rules.replace(/<!\[CDATA\[|\]\]>/g, '');
      this.rules = '';
      const confined = confineRules(css, this.scope, styles);
      this.sheets += confined;
      // Goes to the parent's method, as the own one would gather the sheet again, and comes before
      // `super.end` so that it lands inside the element.
      super.addText(confined);
    }
    super.end(name);
  }
}

/** No movement may reach what is checked when it is read. */
const moved = (attribute: string) =>
  attributesKept.has(attribute) && !/^(?:href|xlink:href|id|class|style)$/.test(attribute);

/** The same drawing gets the same names, so that a page finds it unchanged. */
function digest(text: string) {
  let sum = 0;
  // `Math.imul` and `| 0` keep the sum within 32 bits. For `ab` it is 97 * 31 + 98 = 3105, written
  // as `2e9`.
  for (let index = 0; index < text.length; index++) sum = (Math.imul(sum, 31) + text.charCodeAt(index)) | 0;
  // A negative sum would bring a minus sign into the name, so it is read as unsigned first.
  return (sum >>> 0).toString(36);
}

const cleaner = new SvgCleaner();

/**
 * A drawing for a page, or nothing where the text is none. Its styles reach only the drawing itself, and those of the
 * page only what carries one of the `offered` classes.
 */
export const cleanSvg = (svg: string, formulas?: MarkedFormulas, offered?: readonly string[]): string =>
  /^\s*(?:<svg|<\?xml)/i.test(svg) ? cleaner.clean(svg, formulas, offered) : '';
