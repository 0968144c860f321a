import type { Translate } from '@/i18n';
import type { QuizAnswer, QuizQuestion } from '@/lib/chat';
import { short } from '@/pages/chat/parts';
import { markup, Markup } from '@/pages/kit/markup';

/**
 * One question at a time, each with the input that suits it. An answered question shows neither a verdict nor what
 * was chosen: the conversation goes on about that. The page's script adds what it knows, such as the count.
 */
export function quizCard(
  questions: QuizQuestion[],
  answers: QuizAnswer[],
  turnId: string,
  t: Translate,
): Markup {
  const answered = new Set(answers.map(({ questionId }) => questionId));
  const current = questions.findIndex((question, index) => !answered.has(questionKey(question, index)));
  const step = (by: 1 | -1, label: string, sign: string) =>
    markup`<button class="quiz-step" data-do="quiz-step" data-step="${by}" aria-label="${label}">${sign}</button>`;
  const chips = questions.map(
    (_, index) =>
      markup`<button class="quiz-chip" data-do="quiz-show" data-index="${index}" aria-label="${t('chat.question_card')} ${index + 1}">${index + 1}</button>`,
  );
  const blocks = questions.map((question, index) => {
    const key = questionKey(question, index);
    const state = [index === Math.max(0, current) && 'current', answered.has(key) && 'answered'];
    return markup`<div class="quiz-q ${state.filter(Boolean).join(' ')}" data-qid="${key}">${questionBlock(question, index, t)}</div>`;
  });
  return markup`<section class="quiz" data-turn="${turnId}"><div class="quiz-nav">${step(-1, t('chat.prev_question'), '‹')}<span class="quiz-count"></span><div class="quiz-chips">${chips}</div>${step(1, t('chat.next_question'), '›')}</div>${blocks}</section>`;
}

/** How a question is named where the tutor gave it no id; the notebook looks it up by the same name. */
export const questionKey = ({ question_id }: QuizQuestion, index: number) => question_id || `q_${index}`;

function questionBlock(question: QuizQuestion, index: number, t: Translate): Markup {
  const type = markup`<span class="quiz-badge">${t(`quiz.type_${question.question_type}`)}</span>`;
  const bookmark = markup`<button class="quiz-bookmark" data-do="quiz-bookmark" aria-label="${t('chat.bookmark')}" hidden></button>`;
  const note = t('chat.submitted_note').replace('{n}', String(index + 1));
  return markup`<div class="quiz-about">${type}${difficultyBadge(question, t)}${bookmark}</div><div class="content">${short(question.question)}</div>${answerField(question, t)}<button class="primary quiz-check" data-do="quiz-check">${t('chat.check_answer')}</button><p class="quiz-note">✓ ${note}</p>`;
}

function difficultyBadge({ difficulty }: QuizQuestion, t: Translate): Markup | null {
  if (!difficulty) return null;
  const level = (['easy', 'medium', 'hard'] as const).find((one) => one === difficulty);
  return markup`<span class="quiz-badge ${level ?? 'hard'}">${level ? t(`quiz.difficulty_${level}`) : difficulty}</span>`;
}

function answerField({ question_type: type, options = {} }: QuizQuestion, t: Translate): Markup {
  const keys = Object.keys(options);
  if (type === 'choice' && keys.length > 0) {
    return markup`<div role="radiogroup">${keys.map((key) =>
      option(
        key,
        markup`<span class="quiz-key">${key}</span><span class="quiz-text content">${short(String(options[key] || key))}</span>`,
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
