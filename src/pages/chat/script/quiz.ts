import type { ChatPageMessage } from '@/pages/chat/contract';

interface Known {
  /** What was chosen or typed. */
  draft?: string;
  isChecking?: boolean;
  isAnswered?: boolean;
  /** Only questions in the person's notebook have a bookmark. */
  bookmarked?: boolean;
}

/** Cards come and go with their rows, and what is known of their questions stays. */
const known = new Map<string, Known>();
/** The question that is shown of each quiz, by turn. */
const shown = new Map<string, number>();
/** The question whose answer was being written when its card was taken away. */
let interrupted = '';

/** By turn and question: quizzes number their questions alike. */
const keyOf = (turnId: string, questionId: string) => `${turnId}/${questionId}`;

const quizOf = (element: Element) => element.closest<HTMLElement>('.quiz')!;
const questionsOf = (quiz: Element) => [...quiz.querySelectorAll<HTMLElement>('.quiz-q')];
const turnOf = (element: Element) => quizOf(element).dataset.turn ?? '';
const idOf = (element: Element) => element.closest<HTMLElement>('.quiz-q')?.dataset.qid ?? '';

function know(turnId: string, questionId: string, news: Known) {
  const key = keyOf(turnId, questionId);
  known.set(key, { ...known.get(key), ...news });
  for (const quiz of document.querySelectorAll<HTMLElement>('section.quiz')) {
    if (turnOf(quiz) === turnId) restoreQuiz(quiz);
  }
}

/** Brings a quiz to what is known of it. */
export function restoreQuiz(quiz: HTMLElement) {
  const turnId = turnOf(quiz);
  const questions = questionsOf(quiz);
  const at = shown.get(turnId) ?? questions.findIndex(({ classList }) => classList.contains('current'));
  shown.set(turnId, at);
  questions.forEach((question, index) => {
    question.classList.toggle('current', index === at);
    restoreQuestion(question, keyOf(turnId, idOf(question)));
  });
  quiz.querySelectorAll('.quiz-chip').forEach((chip, index) => {
    chip.classList.toggle('current', index === at);
    if (index === at) chip.setAttribute('aria-current', 'true');
    else chip.removeAttribute('aria-current');
  });
  const count = questions.filter(({ classList }) => classList.contains('answered')).length;
  quiz.querySelector('.quiz-count')!.textContent = `${count}/${questions.length}`;
  quiz.classList.toggle('all-done', count === questions.length && !quiz.closest('#stream'));
  const [back, on] = quiz.querySelectorAll<HTMLButtonElement>('.quiz-step');
  back!.disabled = at === 0;
  on!.disabled = at === questions.length - 1;
}

function restoreQuestion(question: HTMLElement, key: string) {
  const { draft, isChecking = false, isAnswered, bookmarked } = known.get(key) ?? {};
  if (isAnswered) question.classList.add('answered');
  if (question.classList.contains('answered')) makePlain(question);
  for (const option of question.querySelectorAll<HTMLElement>('button.option')) {
    option.setAttribute('aria-checked', String(option.dataset.value === draft));
  }
  question.querySelector<HTMLButtonElement>('.quiz-check')!.disabled = isChecking;
  const bookmark = question.querySelector<HTMLElement>('.quiz-bookmark')!;
  bookmark.hidden = bookmarked === undefined;
  bookmark.setAttribute('aria-pressed', String(bookmarked));
  const field = question.querySelector('textarea');
  if (!field) return;
  if (draft !== undefined && field.value !== draft) field.value = draft;
  if (key !== interrupted) return;
  interrupted = '';
  field.focus({ preventScroll: true });
}

/** What was answered is only read: nothing of it can be chosen, and no screen reader tells what was. */
function makePlain(question: HTMLElement) {
  question.querySelector('[role=radiogroup]')?.removeAttribute('role');
  for (const option of question.querySelectorAll('button.option')) {
    const text = document.createElement('div');
    text.className = 'option';
    text.append(...option.childNodes);
    option.replaceWith(text);
  }
}

/** Call it before cards are taken away: an answer that is being written goes on in the card that follows. */
export function keepWriting() {
  const field = document.activeElement;
  if (field instanceof HTMLTextAreaElement && field.closest('.quiz-q'))
    interrupted = keyOf(turnOf(field), idOf(field));
}

/** Shows a quiz that is still growing. Questions that were there stay, since someone may be answering them. */
export function growQuiz(place: Element, card: string) {
  const holder = document.createElement('template');
  holder.innerHTML = card;
  const questions = questionsOf(place);
  const next = [...holder.content.querySelectorAll<HTMLElement>('.quiz-q')];
  const goesOn =
    questions.length > 0 && questions.every((one, index) => idOf(one) === next[index]?.dataset.qid);
  if (goesOn) {
    place.querySelector('.quiz')!.append(...next.slice(questions.length));
    const chips = [...holder.content.querySelectorAll('.quiz-chip')].slice(questions.length);
    place.querySelector('.quiz-chips')!.append(...chips);
  } else {
    keepWriting();
    place.textContent = '';
    place.append(holder.content);
  }
  place.querySelectorAll<HTMLElement>('.quiz').forEach(restoreQuiz);
}

function show(quiz: HTMLElement, index: number) {
  shown.set(turnOf(quiz), index);
  restoreQuiz(quiz);
  quiz.querySelector('.quiz-chip.current')?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}

export const quizActions = (tell: (message: ChatPageMessage) => void) => ({
  'quiz-show': (chip: HTMLElement) => show(quizOf(chip), Number(chip.dataset.index)),
  'quiz-step': (button: HTMLElement) =>
    show(quizOf(button), (shown.get(turnOf(button)) ?? 0) + Number(button.dataset.step)),
  'quiz-choose': (option: HTMLElement) =>
    know(turnOf(option), idOf(option), { draft: option.dataset.value ?? '' }),
  'quiz-check'(button: HTMLElement) {
    const turnId = turnOf(button);
    const questionId = idOf(button);
    const answer = known.get(keyOf(turnId, questionId))?.draft?.trim();
    if (!answer) return;
    know(turnId, questionId, { isChecking: true });
    tell({ type: 'quiz_submit', turnId, questionId, answer });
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
  know(turnOf(target), idOf(target), { draft: target.value });
});

export const showQuizResult = (turnId: string, questionId: string, isRecorded: boolean) =>
  know(turnId, questionId, { isChecking: false, ...(isRecorded && { isAnswered: true }) });

export const setBookmarkUI = (turnId: string, questionId: string, bookmarked: boolean) =>
  know(turnId, questionId, { bookmarked });
