import type { Translate } from '@/i18n';
import { apiUrl, mediaUrl } from '@/lib/http';

import { markup, type Markup } from './markup';

/** Marks what an AI made. */
export const withAiBadge = (content: Markup, t: Translate) =>
  markup`<div class="ai-wrap"><span class="ai-badge">${t('chat.ai_badge')}</span>${content}</div>`;

/** Where a page gets a file that a record names, which may lie on the API server. */
export const fileUrl = (url: string) =>
  /^(https?|blob|data|file|content):/.test(url) ? mediaUrl(url) : mediaUrl(apiUrl(url));

export const film = (url: string) =>
  markup`<video class="cap-video" data-media="${url}" controls playsinline preload="metadata"></video>`;
