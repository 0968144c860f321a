import type { ChatPageMessage } from '@/pages/chat/contract';

function countItems(outline: Element) {
  const count = outline.querySelectorAll('.outline-items > .outline-item').length;
  outline.querySelector('.outline-count')!.textContent = String(count);
}

/** A report comes into the row of its outline, which keeps what the person has made of it. */
export function keepOutline(row: Element, next: ParentNode) {
  const items = row.querySelector('.outline-items');
  const place = items && next.querySelector(`[data-id="${row.getAttribute('data-id')}"] .outline-items`);
  if (!place) return;
  const outline = place.closest('.outline')!;
  place.replaceWith(items);
  countItems(outline);
}

export const outlineActions = (
  tell: (message: ChatPageMessage) => void,
  rowId: (element: Element) => number,
) => ({
  'outline-add'(button: HTMLElement) {
    const outline = button.closest('.outline')!;
    const item = outline.querySelector('template')!.content.cloneNode(true);
    outline.querySelector('.outline-items')!.append(item);
    countItems(outline);
    outline.querySelector<HTMLElement>('.outline-item:last-child .outline-title')?.focus();
  },
  'outline-remove'(button: HTMLElement) {
    const outline = button.closest('.outline')!;
    button.closest('.outline-item')!.remove();
    countItems(outline);
  },
  'outline-start'(button: HTMLElement) {
    const items = [...button.closest('.outline')!.querySelectorAll('.outline-items .outline-item')];
    const outline = items
      .map((item) => ({
        title: item.querySelector('input')!.value.trim(),
        overview: item.querySelector('textarea')!.value.trim(),
      }))
      .filter(({ title, overview }) => title || overview);
    if (outline.length > 0) tell({ type: 'research_confirm', id: rowId(button), outline });
  },
});
