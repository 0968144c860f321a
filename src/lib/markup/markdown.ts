import { parser } from 'marked';

import { cleanHtml } from './html';
import { TextLexer } from './lexer';
import { createMarkupStream } from './stream';

interface MarkupOptions {
  /** The text still grows, so a display formula at its end may be typeset before it is closed. */
  streamTailDisplayMath?: boolean;
}

/** Markdown with formulas, diagrams and harmless HTML, as a fragment of a page. */
export const markdownToHtml = (text: string, { streamTailDisplayMath = false }: MarkupOptions = {}): string =>
  createMarkupStream().update(text, !streamTailDisplayMath).blocks.join('');

/** Markdown in which a dollar is a dollar. */
export const plainMarkdownToHtml = (text: string): string => cleanHtml(parser(new TextLexer().lex(text)));
