import type { Translate } from '@/i18n';
import { isOption, type AskUserCard, type AskUserOption, type AskUserQuestion } from '@/lib/chat';
import { rich, short, typed } from '@/pages/chat/parts';
import { markup, type Markup } from '@/pages/kit/markup';

/** Questions that the tutor asked: open ones can be answered, one at a time; answered ones show what was said. */
export function questionsCard({ payload, answers, resolved }: AskUserCard, t: Translate): Markup {
  const head = markup`<h4>${t('chat.question_card')}</h4>`;
  if (resolved) {
    return markup`<section class="card asked">${head}${payload.questions.map((question) => {
      const said = answers?.find(({ questionId }) => questionId === question.id)?.text.trim();
      const answer =
        said && isOption(question, said)
          ? short(said)
          : markup`<div class="said">${typed(said || t('ask_user.skipped'))}</div>`;
      return markup`<div class="content asked-answer">${short(question.prompt)}${answer}</div>`;
    })}<p class="asked-done">✓ ${t('chat.answered')}</p></section>`;
  }
  const isLong = payload.questions.length > 1;
  return markup`<section class="card asked">${head}${
    payload.intro && markup`<div class="content">${rich(payload.intro)}</div>`
  }${payload.questions.map((question, index) => openQuestion(question, index === 0, t))}<div class="asked-foot">${
    isLong &&
    markup`<button class="outlined" data-do="asked-step" data-step="-1" disabled>${t('chat.prev_question')}</button><button class="outlined" data-do="asked-step" data-step="1">${t('chat.next_question')}</button>`
  }<button class="primary asked-submit" data-do="asked-submit" ${isLong && markup`hidden`}>${t('chat.submit_reply')}</button></div></section>`;
}

function openQuestion(question: AskUserQuestion, isShown: boolean, t: Translate): Markup {
  const { id, prompt, multi_select, options, allow_free_text, placeholder } = question;
  return markup`<div class="asked-q" role="${multi_select ? 'group' : 'radiogroup'}" data-qid="${id}" ${multi_select && markup`data-multi`} ${!isShown && markup`hidden`}><div class="content">${short(prompt)}</div>${options.map(
    (option) => openOption(option, multi_select),
  )}${
    allow_free_text &&
    markup`<textarea class="field" rows="2" placeholder="${placeholder ?? t('chat.other_hint')}" aria-label="${t('chat.other_label')}"></textarea>`
  }</div>`;
}

function openOption(option: AskUserOption, isMulti: boolean): Markup {
  const { label, description } =
    typeof option === 'string' ? { label: option } : { description: '', ...option };
  return markup`<button class="option" role="${isMulti ? 'checkbox' : 'radio'}" aria-checked="false" data-do="asked-choose" data-value="${label}"><span class="asked-dot"></span><span class="content">${short(label)}${description && markup`<small>${short(description)}</small>`}</span></button>`;
}
