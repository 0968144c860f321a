import type { Translate } from '@/i18n';
import type { QuizAnswer, QuizQuestion } from '@/lib/chat';
import { markup, Markup } from '@/pages/markup';

import { rich } from '@/pages/chat/parts';

/**
 * One question at a time, each with the input that suits it. An answered question shows neither a verdict nor what
 * was chosen: the conversation goes on about that.
 */
export function quizCard(
  questions: QuizQuestion[],
  answers: QuizAnswer[],
  turnId: string,
  t: Translate,
): Markup {
  const answered = questions.map((question, index) =>
    answers.some(({ questionId }) => questionId === questionKey(question, index)),
  );
  const current = Math.max(0, answered.indexOf(false));
  const isDone = !answered.includes(false);
  const count = answered.filter(Boolean).length;

  return markup`<section class="quiz ${isDone && 'all-done'}" data-turn="${turnId}"><div class="quiz-nav"><button class="quiz-step" data-do="quiz-step" data-step="-1" aria-label="${t('chat.prev_question')}">‹</button><span class="quiz-count">${count}/${questions.length}</span><div class="quiz-chips">${questions.map(
    (_, index) =>
      markup`<button class="quiz-chip ${index === current && 'current'}" data-do="quiz-show" data-index="${index}" aria-label="${t('chat.question_card')} ${index + 1}">${index + 1}</button>`,
  )}</div><button class="quiz-step" data-do="quiz-step" data-step="1" aria-label="${t('chat.next_question')}">›</button></div>${questions.map(
    (question, index) =>
      markup`<div class="quiz-q ${index === current && 'current'} ${answered[index] && 'answered'}" data-qid="${questionKey(question, index)}"><div class="quiz-about"><span class="quiz-badge">${t(`quiz.type_${question.question_type}`)}</span>${difficultyBadge(question, t)}<button class="quiz-bookmark" data-do="quiz-bookmark" aria-label="${t('chat.bookmark')}" hidden></button></div><div class="content">${rich(question.question)}</div>${answerField(question, t)}<button class="primary quiz-check" data-do="quiz-check">${t('chat.check_answer')}</button><p class="quiz-note">✓ ${t('chat.submitted_note').replace('{n}', String(index + 1))}</p></div>`,
  )}</section>`;
}

function difficultyBadge({ difficulty }: QuizQuestion, t: Translate): Markup | undefined {
  const level = (['easy', 'medium', 'hard'] as const).find((one) => one === difficulty);
  return difficulty === undefined
    ? undefined
    : markup`<span class="quiz-badge ${level ?? 'hard'}">${level ? t(`quiz.difficulty_${level}`) : difficulty}</span>`;
}

/** How a question is named where the tutor gave it no id; the notebook looks it up by the same name. */
export const questionKey = ({ question_id }: QuizQuestion, index: number) => question_id || `q_${index}`;

function answerField({ question_type: type, options = {} }: QuizQuestion, t: Translate): Markup {
  const keys = Object.keys(options);
  if (type === 'choice' && keys.length > 0) {
    return markup`<div role="radiogroup">${keys.map((key) =>
      option(
        key,
        markup`<span class="quiz-key">${key}</span><span class="quiz-text">${rich(String(options[key] || key))}</span>`,
      ),
    )}</div>`;
  }
  if (type === 'concept') {
    return markup`<div role="radiogroup" class="quiz-pair">${option('true', markup`${t('chat.true_label')}`)}${option('false', markup`${t('chat.false_label')}`)}</div>`;
  }
  const rows = type === 'coding' ? 6 : type === 'written' ? 5 : type === 'fill_in_blank' ? 2 : 3;
  const hint = t(type === 'coding' ? 'chat.write_code' : 'chat.type_answer');
  return markup`<textarea class="field" rows="${rows}" placeholder="${hint}" aria-label="${hint}"></textarea>`;
}

const option = (value: string, face: Markup) =>
  markup`<button class="option" role="radio" aria-checked="false" data-do="quiz-choose" data-value="${value}">${face}</button>`;
