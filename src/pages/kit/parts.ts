import type { Translate } from '@/i18n';

import { markup, type Markup } from './markup';

/** Marks what an AI made. The mark finds its place by what it lies on. */
export const withAiBadge = (content: Markup, t: Translate, kind: 'picture' | 'card' | 'file' = 'picture') =>
  markup`<div class="ai-wrap on-${kind}"><span class="ai-badge">${t('chat.ai_badge')}</span>${content}</div>`;

/** `failure` takes its place where it can't be loaded. */
export const film = (url: string, failure = '') =>
  markup`<video class="cap-video" data-media="${url}" data-failure="${failure}" controls playsinline preload="metadata"></video>`;
