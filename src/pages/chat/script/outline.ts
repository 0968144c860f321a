import type { ChatPageMessage } from '@/pages/chat/contract';

export const outlineActions = (
  tell: (message: ChatPageMessage) => void,
  rowId: (element: Element) => number,
) => ({
  'outline-add'(button: HTMLElement) {
    const outline = button.closest('.outline')!;
    const item = outline.querySelector('template')!.content.cloneNode(true);
    outline.querySelector('.outline-items')!.append(item);
    outline.querySelector<HTMLElement>('.outline-item:last-child .outline-title')?.focus();
  },
  'outline-remove': (button: HTMLElement) => button.closest('.outline-item')?.remove(),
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
