import { Parser } from 'htmlparser2';

import { cleanHtml, markdownToHtml } from '@/lib/markup';

/** The text of a unit as a piece of the page, in which references to other pages are links. */
export const unitHtml = (text: string): string =>
  linkPages(isHtml(text) ? cleanHtml(text) : markdownToHtml(text));

/** These stand in a line of Markdown, too. */
const inLines =
  /^(?:a|abbr|b|bdi|bdo|br|cite|code|del|em|font|i|img|input|ins|kbd|mark|q|s|small|span|strike|strong|sub|sup|u|var|wbr)$/;

/** Whether a text consists of HTML's blocks. Markdown may hold HTML, but has words of its own beside it. */
export function isHtml(text: string): boolean {
  if (!/^\s*<[a-z!?]/i.test(text)) return false;
  let depth = 0;
  let hasBlocks = false;
  let hasWords = false;
  const parser = new Parser({
    onopentag(name) {
      if (depth === 0) {
        hasBlocks ||= !inLines.test(name);
        hasWords ||= inLines.test(name);
      }
      depth += 1;
    },
    ontext: (words) => void (hasWords ||= depth === 0 && words.trim() !== ''),
    onclosetag: () => void (depth -= 1),
  });
  parser.end(text);
  return hasBlocks && !hasWords;
}

/** Links, code and styles are passed over whole, and so are tags, or references in their attributes would break them. */
const pieces = /<(a|code|style)\b[^>]*>[^]*?<\/\1>|<[^>]*>|\[p\.?\s*(\d{1,9})(?:\s*[,–-]\s*(\d{1,9}))?\]/gi;

const linkPages = (html: string) =>
  html.replace(pieces, (piece: string, _, first?: string, last?: string) => {
    if (!first) return piece;
    const pages = last && last !== first ? `${first}-${last}` : first;
    return `<a class="qv-cite" href="#" data-do="goto" data-locator="${Number(first)}">p.${pages}</a>`;
  });
