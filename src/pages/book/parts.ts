import { text } from '@/lib/http';
import { markdownToHtml, shortTextToHtml } from '@/lib/markup';
import { markup, Markup } from '@/pages/kit/markup';

const content = (words: string, toHtml: (text: string) => string) =>
  words.trim() ? markup`<div class="content">${new Markup(toHtml(words))}</div>` : null;

/** Markdown with formulas; nothing for a blank text. */
export const rich = (value: unknown) => content(text(value), markdownToHtml);

/** The same for a question, an answer to choose, or why it is right. */
export const short = (value: unknown) => content(text(value), shortTextToHtml);

/** In the place of what is not there. */
export const note = (words: string) => markup`<p class="note">${words}</p>`;
