/** What is answered and turned over lives in the page alone. */
export const cardActions: Record<string, (element: HTMLElement) => void> = {
  /** The first tap is the answer. */
  answer(option) {
    const question = option.closest<HTMLElement>('.question')!;
    for (const one of question.querySelectorAll<HTMLButtonElement>('.option')) {
      one.disabled = true;
      if (one === option || one.dataset.verdict === 'right')
        one.classList.add(one.dataset.verdict || 'chosen');
    }
    reveal(question, true);
  },

  reveal: (button) =>
    reveal(button.closest<HTMLElement>('.question')!, button.getAttribute('aria-expanded') === 'false'),

  previous: (button) => show(button, 'previous'),
  next: (button) => show(button, 'next'),
  flip: (button) => show(button, 'flip'),
};

function reveal(question: HTMLElement, isShown: boolean) {
  question.querySelector('.reveal')?.setAttribute('aria-expanded', String(isShown));
  const solution = question.querySelector<HTMLElement>('.solution');
  if (solution) solution.hidden = !isShown;
}

/** Each card has two sides, one after the other. */
function show(button: HTMLElement, step: 'previous' | 'next' | 'flip') {
  const block = button.closest('.flash')!;
  const sides = [...block.querySelectorAll<HTMLElement>('.side')];
  const shown = sides.findIndex(({ hidden }) => !hidden);
  const front = shown - (shown % 2);
  const wanted = { previous: front - 2, next: front + 2, flip: front + 1 - (shown % 2) }[step];
  if (!sides[wanted]) return;
  sides.forEach((side, index) => (side.hidden = index !== wanted));
  block.querySelector('.count')!.textContent = `${(wanted >> 1) + 1} / ${sides.length / 2}`;
}
