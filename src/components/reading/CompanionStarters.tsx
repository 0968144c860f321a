import { FirstQuestions } from '@/components/chat/FirstQuestions';
import { useTranslation } from '@/i18n';
import type { ReadingPassage } from '@/lib/chat';
import { useOpeners } from '@/lib/reading/queries';

interface CompanionStartersProps {
  passage: ReadingPassage;
  onAsk: (text: string) => void;
}

/** What the server suggests to ask where someone reads. */
export function CompanionStarters({ passage, onAsk }: CompanionStartersProps) {
  const { t } = useTranslation();
  const { data = [] } = useOpeners(passage.workspaceId, passage.locator);
  if (data.length === 0) return null;
  const questions = data.map((text) => ({ text, icon: 'chatbubble-ellipses' as const }));
  return <FirstQuestions title={t('reading.opener_title')} questions={questions} onAsk={onAsk} />;
}
