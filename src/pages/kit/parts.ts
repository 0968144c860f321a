import type { Translate } from '@/i18n';

import { markup, type Markup } from './markup';

/** Marks what an AI made. */
export const withAiBadge = (content: Markup, t: Translate) =>
  markup`<div class="ai-wrap"><span class="ai-badge">${t('chat.ai_badge')}</span>${content}</div>`;

/** `failure` takes its place where it can't be loaded. */
export const film = (url: string, failure = '') =>
  markup`<video class="cap-video" data-media="${url}" data-failure="${failure}" controls playsinline preload="metadata"></video>`;
