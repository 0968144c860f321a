import type { Translate } from '@/i18n';

/** What students and teachers call a type of question. */
export const questionTypeLabel = (t: Translate, type: string): string =>
  t(`dom_hw.qtype_${type}`, t('dom_hw.qtype_generic'));

/** How an answer was marked. What the app doesn't know waits for a teacher, like "needs_review". */
export const verdictLabel = (t: Translate, verdict: string): string =>
  t(`dom_hw.verdict_${verdict}`, t('dom_hw.verdict_pending'));

/** An answer to read: what is true or false is so in words. */
export const answerLabel = (t: Translate, answer: string, type: string): string =>
  type === 'concept' && (answer === 'true' || answer === 'false') ? t(`dom_hw.answer_${answer}`) : answer;

/** What stands over a question: its number, its type and, where known, what it is worth. */
export function questionLine(t: Translate, question: { no: number; type: string; score: number }): string {
  const { no, score } = question;
  const type = questionTypeLabel(t, question.type);
  return score > 0
    ? t('dom_hw.take_qmeta', { no, type, score, count: score })
    : t('dom_hw.take_qmeta_plain', { no, type });
}
