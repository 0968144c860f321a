import type { Links } from 'marked';

import { convertMarkdown, type Section } from './convert';
import { restoreGatewayEscapes } from './formulas/math';

interface MarkupUpdate {
  /** How many of the blocks that were given before stay as they are. */
  keep: number;
  /** The HTML of all blocks after them. */
  blocks: string[];
}

export interface MarkupStream {
  /**
   * Takes the text so far, whole; it may also have changed within. All blocks joined are what `markdownToHtml` gives
   * for it. Until the text has `ended`, a display formula at its end may be typeset half written.
   */
  update(text: string, ended?: boolean): MarkupUpdate;
}

/** Converts a text while it grows. An update costs as much as is new, however long the text already is. */
export const createMarkupStream = (): MarkupStream => new Stream();

class Stream implements MarkupStream {
  private received = '';
  private text = '';
  /** What is not converted again with each update. */
  private settled: Section[] = [];
  /** The definitions of links that the settled sections were converted with. */
  private links: Links = {};
  private known?: ReadonlyMap<string, string>;
  private shown: string[] = [];

  update(text: string, ended = false): MarkupUpdate {
    this.take(text);
    const { sections, links } = this.convertRest(!ended);
    const unchanged = Math.min(this.settled.length, this.redefine(links));
    const blocks = [...this.settled.slice(unchanged), ...sections].map(({ html }) => html);
    const changed = blocks.findIndex((html, index) => html !== this.shown[unchanged + index]);
    const same = changed < 0 ? blocks.length : changed;
    const update = { keep: unchanged + same, blocks: blocks.slice(same) };
    this.shown.splice(update.keep, Infinity, ...update.blocks);
    this.settle(sections.slice(0, sections.findLastIndex(({ final }) => final) + 1));
    return update;
  }

  private get start() {
    return this.settled.at(-1)?.end ?? 0;
  }

  private take(text: string) {
    const grew = text.startsWith(this.received) && !this.received.endsWith('\r');
    const before = this.text;
    this.text = grew ? before + prepare(text.slice(this.received.length)) : prepare(text);
    this.received = text;
    if (grew) return;
    let same = 0;
    while (same < before.length && before[same] === this.text[same]) same++;
    // A section is known to have ended by the line after it.
    this.forget(({ end }) => {
      const lineEnd = this.text.indexOf('\n', end);
      return lineEnd < 0 || lineEnd >= same;
    });
  }

  /** Lets go of the first section that `isStale` and of all after it, back to where a conversion may begin. */
  private forget(isStale: (section: Section) => boolean) {
    const stale = this.settled.findIndex(isStale);
    if (stale < 0) return;
    this.settled.length = this.settled.slice(0, stale).findLastIndex(({ final }) => final) + 1;
  }

  private convertRest(streaming: boolean) {
    for (;;) {
      const last = this.settled.at(-1);
      const lone = last?.lone === undefined ? undefined : last.lone - last.end;
      const context = { links: last?.links, room: last?.room, known: this.known, streaming, lone };
      const converted = convertMarkdown(this.text.slice(last?.end), context);
      this.known = converted?.known;
      if (converted) return converted;
      // The formula that began there has ended now.
      this.forget(({ end }) => end > (last?.lone ?? 0));
    }
  }

  /** Converts settled sections again whose links are now defined in another way. Gives the index of the first. */
  private redefine(links: Links) {
    const changed = Object.keys({ ...this.links, ...links }).filter(
      (label) =>
        this.links[label]?.href !== links[label]?.href || this.links[label]?.title !== links[label]?.title,
    );
    this.links = links;
    if (changed.length === 0) return Infinity;
    let first = Infinity;
    this.settled.forEach((section, index) => {
      const source = this.text.slice(this.settled[index - 1]?.end, section.end);
      if (!changed.some((label) => mentions(source, label))) return;
      section.html =
        convertMarkdown(source, { links, room: this.settled[index - 1]?.room })
          ?.sections.map(({ html }) => html)
          .join('') ?? '';
      first = Math.min(first, index);
    });
    return first;
  }

  private settle(sections: Section[]) {
    const { start } = this;
    for (const { end, lone, ...section } of sections) {
      this.settled.push({
        ...section,
        end: start + end,
        lone: lone === undefined ? undefined : start + lone,
      });
    }
  }
}

/** Labels are compared as the lexer writes them: in lower case, with single blanks. */
const mentions = (source: string, label: string) =>
  source
    .toLowerCase()
    .replace(/\s+/g, ' ')
    .replace(/\[ | \]/g, (bracket) => bracket.trim())
    .includes(`[${label}]`);

const prepare = (text: string) => restoreGatewayEscapes(text).replace(/\r\n?/g, '\n');
