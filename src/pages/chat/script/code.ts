import type { ChatPageMessage } from '@/pages/chat/contract';

const codeOf = (button: HTMLElement) =>
  button.closest('.drawing')!.querySelector<HTMLElement>('.drawing-code')!;

export const codeActions = (tell: (message: ChatPageMessage) => void) => ({
  'code-show'(button: HTMLElement) {
    const code = codeOf(button);
    code.hidden = !code.hidden;
    button.setAttribute('aria-expanded', String(!code.hidden));
  },
  'code-copy': (button: HTMLElement) => tell({ type: 'copy_code', text: codeOf(button).textContent }),
});
