import type { Translate } from '@/i18n';
import { first, list, record, text, type Json } from '@/lib/http';
import { plainifyMath } from '@/lib/markup';
import { isCorrectAnswer } from '@/lib/quiz';
import { markup, Markup } from '@/pages/kit/markup';

import { note, short } from './parts';

/** Questions that tell at once what was right. Nothing is sent. */
export function quiz({ questions }: Json, t: Translate): Markup {
  const cards = list(questions).map((question, index) => quizCard(record(question), index, t));
  if (cards.length === 0) return note(t('book.no_questions'));
  return markup`<section class="quiz"><p class="label divider">${t('book.quick_check')}</p>${cards}</section>`;
}

function quizCard(question: Json, index: number, t: Translate): Markup {
  const options = record(question.options);
  const correct = text(first(question, 'correct_answer', 'answer'));
  const right = Object.keys(options).filter((key) =>
    isCorrectAnswer({ question_type: 'choice', options, correct_answer: correct }, key),
  );
  // An answer that names no option says nothing about them.
  const verdict = (key: string) => (right.length === 0 ? '' : right.includes(key) ? 'right' : 'wrong');
  const level = (['easy', 'medium', 'hard'] as const).find(
    (one) => one === text(question.difficulty).toLowerCase(),
  );
  return markup`<div class="question"><p class="about">${index + 1}.${level && markup`<span class="level ${level}">${t(`book.${level}`)}</span>`}</p>${short(text(question.question) || question.topic)}${Object.entries(
    options,
  ).map(
    ([key, words]) =>
      markup`<button class="option" data-do="answer" data-verdict="${verdict(key)}"><b>${key}.</b>${short(words)}</button>`,
  )}${solution(right[0] ?? correct, question.explanation, t)}</div>`;
}

function solution(answer: string, explanation: unknown, t: Translate): Markup | null {
  const why = short(explanation);
  if (!answer.trim() && !why) return null;
  return markup`<button class="reveal" data-do="reveal" aria-expanded="false"><span>${t('book.quiz_reveal_answer')}</span><span>${t('book.quiz_hide_answer')}</span></button><div class="solution" role="status" hidden>${answer.trim() && markup`<div class="answer"><b>${t('book.quiz_answer_label')}</b>${short(answer)}</div>`}${why && markup`<div class="why">${why}</div>`}</div>`;
}

/** One card at a time, which a tap turns over. */
export function flashCards({ cards }: Json, t: Translate): Markup {
  const all = list(cards).map(record);
  if (all.length === 0) return note(t('book.no_flash_cards'));
  const side = (label: string, words: unknown, isShown: boolean) =>
    markup`<span class="side" ${!isShown && new Markup('hidden')}><small>${label}</small>${plainifyMath(text(words))}</span>`;
  const button = (action: string, label: string) => markup`<button data-do="${action}">${label}</button>`;
  return markup`<section class="flash"><p class="label">${t('book.flash_cards')}<span class="count">1 / ${all.length}</span></p><button class="card" data-do="flip" aria-live="polite">${all.map(
    ({ front, question, back, answer }, index) => [
      side(t('book.fc_question'), text(front) || question, index === 0),
      side(t('book.fc_answer'), text(back) || answer, false),
    ],
  )}</button><div class="steps">${button('previous', t('book.fc_prev'))}${button('flip', t('book.fc_flip'))}${button('next', t('book.fc_next'))}</div></section>`;
}
