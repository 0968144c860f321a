import type { Translate } from '@/i18n';
import { markdownToHtml, plainTextToHtml, shortTextToHtml } from '@/lib/markup';
import { markup, Markup } from '@/pages/kit/markup';

/** The answer that streamed last. Its row follows at once and needs no second conversion. */
let streamed = { text: '', html: '' };

export const keepStreamed = (text: string, html: string) => void (streamed = { text, html });

/** Text of the tutor's, with formulas and all. */
export const rich = (text: string) =>
  new Markup(text === streamed.text ? streamed.html : markdownToHtml(text));

/** A question, or an answer to choose. */
export const short = (text: string) => new Markup(shortTextToHtml(text));

/** What the person typed, with its formulas. */
export const typed = (text: string) => new Markup(plainTextToHtml(text));

/** Opens when it is tapped. */
export const image = (url: string, t: Translate) =>
  markup`<img class="cap-img" data-media="${url}" data-do="image" role="button" tabindex="0" alt="${t('chat.view_image')}">`;
