const codeOf = (button: HTMLElement) =>
  button.closest('.drawing')?.querySelector<HTMLElement>('.drawing-code');

export const codeActions = {
  'code-show'(button: HTMLElement) {
    const code = codeOf(button);
    if (!code) return;
    code.hidden = !code.hidden;
    button.setAttribute('aria-expanded', String(!code.hidden));
  },
};
