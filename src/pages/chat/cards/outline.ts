import type { Translate } from '@/i18n';
import type { ChatMessageView, ResearchOutlineItem } from '@/lib/chat';
import { svgIcon } from '@/pages/kit/icon';
import { markup, type Markup } from '@/pages/kit/markup';

/** The sections that a report would have. They can be changed before the research begins, and again for another. */
export const outlineCard = (
  { outlinePreview: sections = [], outlineTopic: topic, hasReport }: ChatMessageView,
  t: Translate,
): Markup =>
  markup`<details class="card outline" ${!hasReport && markup`open`}><summary>${t('chat.research_outline')} <small>(<span class="outline-count">${sections.length}</span> ${t('chat.sections_suffix')}</small></summary>${
    topic && markup`<p class="outline-topic"><b>${t('chat.topic_label')}</b> ${topic}</p>`
  }<div class="outline-items">${sections.map((section) => outlineItem(section, t))}</div><template>${outlineItem({ title: '', overview: '' }, t)}</template><button class="dashed" data-do="outline-add">${t('chat.add_subtopic')}</button><button class="primary" data-do="outline-start">${t('chat.start_research')}</button></details>`;

const outlineItem = ({ title, overview }: ResearchOutlineItem, t: Translate) =>
  markup`<div class="outline-item"><div class="outline-head"><input class="outline-title" value="${title}" placeholder="${t('common.title')}" aria-label="${t('common.title')}"><button class="outline-remove" data-do="outline-remove" aria-label="${t('common.delete')}">${svgIcon('x', 16)}</button></div><textarea class="outline-overview" rows="2" placeholder="${t('common.description')}" aria-label="${t('common.description')}">${overview}</textarea></div>`;
