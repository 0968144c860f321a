import { useTranslation } from '@/i18n';
import type { MasterySessionMode } from '@/lib/chat';

import { FirstQuestions } from './FirstQuestions';

const starters = {
  outline: [
    { key: 'chat.mastery_starter_outline_draft', icon: 'albums' },
    { key: 'chat.mastery_starter_outline_questions', icon: 'help-circle' },
    { key: 'chat.mastery_starter_outline_level', icon: 'flag' },
  ],
  review: [
    { key: 'chat.mastery_starter_review_due', icon: 'refresh' },
    { key: 'chat.mastery_starter_review_hardest', icon: 'sparkles' },
    { key: 'chat.mastery_starter_review_test', icon: 'flag' },
  ],
  study: [
    { key: 'chat.mastery_starter_probe', icon: 'compass' },
    { key: 'chat.mastery_starter_intuition', icon: 'sparkles' },
    { key: 'chat.mastery_starter_challenge', icon: 'flag' },
  ],
} as const;

interface MasteryStartersProps {
  mode: MasterySessionMode;
  /** Gets the words in the person's language. */
  onAsk: (text: string) => void;
}

/** Ways to begin a session of guided learning. */
export function MasteryStarters({ mode, onAsk }: MasteryStartersProps) {
  const { t } = useTranslation();
  const questions = starters[mode].map(({ key, icon }) => ({ text: t(key), icon }));
  return <FirstQuestions title={t('chat.mastery_starters_title')} questions={questions} onAsk={onAsk} />;
}
