import type { Translate } from '@/i18n';
import { mediaUrl, apiUrl } from '@/lib/http';
import { markdownToHtml } from '@/lib/markup';
import { markup, Markup } from '@/pages/markup';

/** The answer that streamed last. Its row follows at once and needs no second conversion. */
let streamed = { text: '', html: '' };

export const keepStreamed = (text: string, html: string) => void (streamed = { text, html });

/** Text of the tutor's, with formulas and all. */
export const rich = (text: string) =>
  new Markup(text === streamed.text ? streamed.html : markdownToHtml(text));

export const withAiBadge = (content: Markup, t: Translate) =>
  markup`<div class="ai-wrap"><span class="ai-badge">${t('chat.ai_badge')}</span>${content}</div>`;

export const image = (url: string, t: Translate) =>
  markup`<img class="cap-img" data-media="${url}" data-do="image" role="button" tabindex="0" alt="${t('chat.view_image')}">`;

/** Where a page gets a file that a record names, which may lie on the API server. */
export const fileUrl = (url: string) =>
  /^(https?|blob|data|file|content):/.test(url) ? mediaUrl(url) : mediaUrl(apiUrl(url));
