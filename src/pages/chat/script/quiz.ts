import type { ChatPageMessage } from '@/pages/chat/contract';

interface Known {
  /** What was chosen or typed, kept while rows are replaced. */
  draft?: string;
  isAnswered?: boolean;
  /** Only questions in the person's notebook have a bookmark. */
  bookmarked?: boolean;
}

/** By turn and question: quizzes number their questions alike. */
const known = new Map<string, Known>();

const keyOf = (turn: string, questionId: string) => `${turn}/${questionId}`;

function know(turn: string, questionId: string, news: Known) {
  const key = keyOf(turn, questionId);
  known.set(key, { ...known.get(key), ...news });
  document.querySelectorAll<HTMLElement>('.quiz').forEach(restoreQuiz);
}

const quizOf = (element: Element) => element.closest<HTMLElement>('.quiz')!;
const questionsOf = (quiz: Element) => [...quiz.querySelectorAll<HTMLElement>('.quiz-q')];
const turnOf = (element: Element) => quizOf(element).dataset.turn ?? '';
const idOf = (element: Element) => element.closest<HTMLElement>('.quiz-q')?.dataset.qid ?? '';

/** Brings back what is known of each question of a quiz. */
export function restoreQuiz(quiz: HTMLElement) {
  const questions = questionsOf(quiz);
  for (const question of questions) {
    const { draft, isAnswered, bookmarked } = known.get(keyOf(turnOf(question), idOf(question))) ?? {};
    if (isAnswered) question.classList.add('answered');
    const field = question.querySelector('textarea');
    if (field && draft !== undefined && field.value === '') field.value = draft;
    for (const option of question.querySelectorAll<HTMLElement>('.option')) {
      option.setAttribute('aria-checked', String(draft !== undefined && option.dataset.value === draft));
    }
    const bookmark = question.querySelector('.quiz-bookmark');
    if (bookmark && bookmarked !== undefined) {
      bookmark.innerHTML = `<button data-do="quiz-bookmark" aria-pressed="${bookmarked}">${bookmarked ? '★' : '☆'}</button>`;
    }
  }
  const count = questions.filter((question) => question.classList.contains('answered')).length;
  quiz.querySelector('.quiz-count')!.textContent = `${count}/${questions.length}`;
  quiz.classList.toggle('all-done', count === questions.length);
  const shown = questions.findIndex((question) => question.classList.contains('current'));
  const [back, on] = quiz.querySelectorAll<HTMLButtonElement>('.quiz-step');
  if (back) back.disabled = shown <= 0;
  if (on) on.disabled = shown >= questions.length - 1;
}

function show(quiz: HTMLElement, index: number) {
  questionsOf(quiz).forEach((question, at) => question.classList.toggle('current', at === index));
  quiz.querySelectorAll('.quiz-chip').forEach((chip, at) => chip.classList.toggle('current', at === index));
  restoreQuiz(quiz);
}

export const quizActions = (
  tell: (message: ChatPageMessage) => void,
  rowId: (element: Element) => number,
) => ({
  'quiz-show': (chip: HTMLElement) => show(quizOf(chip), Number(chip.dataset.index)),
  'quiz-step'(button: HTMLElement) {
    const quiz = quizOf(button);
    const shown = questionsOf(quiz).findIndex((question) => question.classList.contains('current'));
    show(quiz, shown + Number(button.dataset.step));
  },
  'quiz-choose': (option: HTMLElement) =>
    know(turnOf(option), idOf(option), { draft: option.dataset.value ?? '' }),
  'quiz-check'(button: HTMLElement) {
    const answer = known.get(keyOf(turnOf(button), idOf(button)))?.draft?.trim();
    if (!answer) return;
    (button as HTMLButtonElement).disabled = true;
    tell({ type: 'quiz_submit', id: rowId(button), questionId: idOf(button), answer });
  },
  'quiz-bookmark': (button: HTMLElement) =>
    tell({
      type: 'quiz_bookmark',
      turnId: turnOf(button),
      questionId: idOf(button),
      bookmarked: button.getAttribute('aria-pressed') === 'true',
    }),
});

document.addEventListener('input', ({ target }) => {
  if (!(target instanceof HTMLTextAreaElement) || !target.closest('.quiz-q')) return;
  const key = keyOf(turnOf(target), idOf(target));
  known.set(key, { ...known.get(key), draft: target.value });
});

export function showQuizResult(turnId: string, questionId: string, isRecorded: boolean) {
  if (isRecorded) know(turnId, questionId, { isAnswered: true });
  for (const button of document.querySelectorAll<HTMLButtonElement>('.quiz-check')) {
    if (turnOf(button) === turnId && idOf(button) === questionId) button.disabled = false;
  }
}

export const setBookmarkUI = (turnId: string, questionId: string, bookmarked: boolean) =>
  know(turnId, questionId, { bookmarked });
