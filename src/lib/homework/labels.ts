import type { Translate } from '@/i18n';

/** What students and teachers call a type of question. */
export const questionTypeLabel = (t: Translate, type: string): string =>
  t(`dom_hw.qtype_${type}`, t('dom_hw.qtype_generic'));

/** How an answer was marked. What the app doesn't know waits for a teacher, like "needs_review". */
export const verdictLabel = (t: Translate, verdict: string): string =>
  t(`dom_hw.verdict_${verdict}`, t('dom_hw.verdict_pending'));
