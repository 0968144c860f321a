import type { Translate } from '@/i18n';
import type { BookBlock } from '@/lib/books/client';
import { list, record, text, type Json } from '@/lib/http';
import { svgIcon } from '@/pages/kit/icon';
import { markup, type Markup } from '@/pages/kit/markup';

import { flashCards, quiz } from './cards';
import { animation, codeBlock, conceptGraph, figure, interactive } from './figures';
import { note, rich } from './parts';

/** One block of a chapter with what can be done to it. Empty where it shows nothing. */
export function buildBlock(block: BookBlock, t: Translate): string {
  const view = stateOf(block, t) ?? viewOf(block, t);
  return view ? String(markup`${view}${actions(t)}`) : '';
}

function stateOf({ status, error }: BookBlock, t: Translate): Markup | null {
  switch (status) {
    case 'pending':
      return markup`<p class="state">${svgIcon('clock', 16)}${t('book.waiting_gen')}</p>`;
    case 'generating':
      return markup`<p class="state working" role="status">${svgIcon('sparkles', 16)}${t('book.generating_content')}</p>`;
    case 'error':
      return markup`<p class="state failed">${svgIcon('alertTriangle', 16)}${error || t('book.generation_failed')}</p>`;
    default:
      return null;
  }
}

function viewOf({ type, payload }: BookBlock, t: Translate): Markup | null {
  switch (type) {
    case 'text':
    case 'user_note':
      return rich(writtenIn(payload)) ?? note(t('agents.empty_content'));
    case 'section':
      return section(payload);
    case 'callout':
      return markup`<aside class="callout">${payload.label ? markup`<p class="label">${text(payload.label)}</p>` : null}${rich(payload.body)}</aside>`;
    case 'code':
      return codeBlock(payload, t);
    case 'figure':
      return figure(payload, t);
    case 'interactive':
      return interactive(payload, t);
    case 'animation':
      return animation(payload, t);
    case 'concept_graph':
      return conceptGraph(payload, t);
    case 'quiz':
      return quiz(payload, t);
    case 'flash_cards':
      return flashCards(payload, t);
    // The server writes them, and nothing of them is for reading yet.
    case 'timeline':
    case 'deep_dive':
      return null;
    default:
      return markup`<p class="unknown">[${type}]</p>`;
  }
}

const writtenIn = ({ content, body, text: words, markdown }: Json) =>
  [content, body, words, markdown].find((one) => text(one).trim() !== '');

function section({ intro, subsections, key_takeaway }: Json): Markup {
  const parts = list(subsections)
    .map(record)
    .map(({ body, focus }) => {
      const points = list(focus).map((point) => markup`<li>${text(point)}</li>`);
      return markup`${rich(body)}${points.length > 0 && markup`<ul class="focus">${points}</ul>`}`;
    });
  const takeaway = rich(key_takeaway);
  return markup`<section>${rich(intro)}${parts}${takeaway && markup`<div class="takeaway">${takeaway}</div>`}</section>`;
}

const actions = (t: Translate) => {
  const button = (action: string, label: string, icon: Markup) =>
    markup`<button data-do="${action}" aria-label="${label}" title="${label}">${icon}</button>`;
  return markup`<div class="actions">${button('regenerate', t('book.action_regenerate'), svgIcon('refresh', 16))}${button('up', t('book.action_move_up'), svgIcon('arrowUp', 16))}${button('down', t('book.action_move_down'), svgIcon('arrowDown', 16))}${button('delete', t('book.action_delete'), svgIcon('trash', 16))}</div>`;
};
