import type { ChatPageMessage } from '@/pages/chat/contract';

const cardOf = (element: Element) => element.closest('.asked')!;
const questionsOf = (card: Element) => [...card.querySelectorAll<HTMLElement>('.asked-q')];

export const askedActions = (
  tell: (message: ChatPageMessage) => void,
  rowId: (element: Element) => number,
) => ({
  'asked-step'(button: HTMLElement) {
    const card = cardOf(button);
    const questions = questionsOf(card);
    const shown = questions.findIndex((question) => !question.hidden) + Number(button.dataset.step);
    questions.forEach((question, index) => (question.hidden = index !== shown));
    const [back, on] = card.querySelectorAll<HTMLButtonElement>('[data-do="asked-step"]');
    back!.disabled = shown === 0;
    on!.hidden = shown === questions.length - 1;
    card.querySelector<HTMLElement>('.asked-submit')!.hidden = shown < questions.length - 1;
  },

  'asked-choose'(option: HTMLElement) {
    const question = option.closest<HTMLElement>('.asked-q')!;
    const isChosen = option.getAttribute('aria-checked') === 'true';
    if (question.dataset.multi === undefined) choose(question, option);
    else option.setAttribute('aria-checked', String(!isChosen));
  },

  'asked-submit'(button: HTMLElement) {
    const answers = questionsOf(cardOf(button)).flatMap((question) => {
      const text = answerOf(question);
      return text ? [{ questionId: question.dataset.qid ?? '', text }] : [];
    });
    if (answers.length === 0) return;
    (button as HTMLButtonElement).disabled = true;
    const text = answers.map((answer) => answer.text).join(' | ');
    tell({ type: 'askuser_submit', id: rowId(button), text, answers });
  },
});

/** Of one choice, an option and words of one's own rule each other out. */
function choose(question: HTMLElement, option: HTMLElement | null) {
  for (const other of question.querySelectorAll('.option')) {
    other.setAttribute('aria-checked', String(other === option));
  }
  const field = question.querySelector('textarea');
  if (field && option) field.value = '';
}

function answerOf(question: HTMLElement): string {
  const chosen = [...question.querySelectorAll<HTMLElement>('[aria-checked="true"]')];
  const own = question.querySelector('textarea')?.value.trim();
  return [...chosen.map(({ dataset }) => dataset.value), own].filter(Boolean).join(', ');
}

document.addEventListener('input', ({ target }) => {
  const question = target instanceof HTMLTextAreaElement && target.closest<HTMLElement>('.asked-q');
  if (question && question.dataset.multi === undefined && target.value.trim()) choose(question, null);
});

/** After a reply that did not arrive. */
export function unlockReplies() {
  for (const button of document.querySelectorAll<HTMLButtonElement>('button.asked-submit'))
    button.disabled = false;
}
