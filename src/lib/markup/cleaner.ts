import { Parser } from 'htmlparser2';

import { escapeHtml } from './escape';

export type Attributes = Record<string, string>;

/** The formulas that marks stand for until all else has been cleaned. */
export interface MarkedFormulas {
  /** The text as it was written, for attributes, which show no formula. */
  restore(text: string): string;
  /** The text with plain characters in the place of formulas. */
  plainify(text: string): string;
}

const noFormulas: MarkedFormulas = { restore: (text) => text, plainify: (text) => text };

/** What becomes of an element: written anew, only its content, or nothing of it. */
export type Fate = 'element' | 'content' | 'nothing';

export const names = (list: string) => new Set(list.trim().split(/\s+/));

/** Browsers give up nesting at some depth, and then find other elements than were written. */
const deepest = 30;

const voidElements = names('br col hr img input wbr');

/**
 * Reads markup of people, servers and models, and writes anew what its list allows: balanced, quoted and escaped,
 * so that every browser finds in it what was found here.
 */
export abstract class Cleaner {
  protected html = '';
  protected formulas = noFormulas;
  /** The written elements that stand open. */
  protected open: string[] = [];
  private fates: Fate[] = [];
  /** How many elements stood open when one began of which nothing stays. */
  protected droppedAt = Infinity;
  /** All has been read, and the parser closes what stands open. */
  private isWhole = false;
  protected parser = new Parser(null);

  protected abstract judge(name: string, attributes: Attributes): Fate;
  protected abstract cleanAttributes(element: string, attributes: Attributes): Attributes;

  protected addText(text: string) {
    this.html += escapeHtml(text);
  }

  /** `within` names elements that earlier markup left open. What stands open at the end is named too, and not closed. */
  protected read(markup: string, formulas = noFormulas, within: readonly string[] = []) {
    this.formulas = formulas;
    this.fates = [];
    this.open = [];
    this.droppedAt = Infinity;
    this.isWhole = false;
    this.parser = new Parser(
      {
        onopentag: (name, attributes) => this.begin(name.toLowerCase(), attributes),
        ontext: (text) => {
          if (this.droppedAt === Infinity) this.addText(text);
        },
        onclosetag: (name) => {
          if (!this.isWhole) this.end(name.toLowerCase());
        },
      },
      { recognizeCDATA: true },
    );
    if (within.length > 0) this.parser.write(within.map((name) => `<${name}>`).join(''));
    this.html = '';
    this.parser.write(markup);
    this.isWhole = true;
    this.parser.end();
    return { html: this.html, open: this.open };
  }

  private begin(name: string, attributes: Attributes) {
    for (const key in attributes) attributes[key] = this.formulas.restore(attributes[key] ?? '');
    const fate = this.fateOf(name, attributes);
    if (fate === 'nothing') this.droppedAt = Math.min(this.droppedAt, this.fates.length);
    this.fates.push(fate);
    if (fate !== 'element') return;
    const cleaned = this.cleanAttributes(name, attributes);
    this.open.push(name);
    this.html += `<${name}`;
    for (const key in cleaned) this.html += ` ${key}="${escapeHtml(cleaned[key] ?? '')}"`;
    this.html += '>';
  }

  private fateOf(name: string, attributes: Attributes): Fate {
    if (this.droppedAt < Infinity) return 'nothing';
    const fate = this.judge(name, attributes);
    return fate === 'element' && this.open.length >= deepest ? 'content' : fate;
  }

  protected end(name: string) {
    const fate = this.fates.pop();
    if (this.fates.length <= this.droppedAt) this.droppedAt = Infinity;
    if (fate !== 'element') return;
    this.open.pop();
    if (!voidElements.has(name)) this.html += `</${name}>`;
  }
}

export const closeTags = (open: readonly string[]) =>
  open
    .map((name) => `</${name}>`)
    .reverse()
    .join('');
