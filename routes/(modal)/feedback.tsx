import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { useGoBack } from '@/components/frame/useGoBack';
import { ContactCard } from '@/components/support/ContactCard';
import { WordsCard } from '@/components/support/WordsCard';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { useKeptText } from '@/lib/drafts';
import { isUnsent } from '@/lib/query';
import { alertFailure, sendFeedback } from '@/lib/support';

const categories = [
  ['general', 'chatbubbles-outline'],
  ['bug', 'bug-outline'],
  ['feature', 'bulb-outline'],
  ['content', 'document-text-outline'],
  ['performance', 'speedometer-outline'],
  ['ui', 'phone-portrait-outline'],
] as const;

const fewestCharacters = 5;

export default function FeedbackScreen() {
  const { t } = useTranslation();
  const goBack = useGoBack();
  const [category, setCategory] = useState<string>('general');
  const [content, setContent, untilSent] = useKeptText('feedback');
  const [contact, setContact] = useState('');
  const sending = useMutation({
    mutationFn: untilSent(sendFeedback),
    onError: (error) => void alertFailure(t, error),
  });

  async function submit() {
    if (content.trim().length < fewestCharacters) {
      const message = t('dom_safety.feedback.err_content_min', { min: fewestCharacters });
      return dialog.alert(message, { title: t('dom_safety.tip') });
    }
    sending.mutate({ category, content, contact }, { onSuccess: () => void thank() });
  }

  async function thank() {
    setContent('');
    await dialog.alert(t('dom_safety.feedback.success_body'), {
      title: t('dom_safety.feedback.success_title'),
    });
    goBack();
  }

  return (
    <ScrollScreen title={t('dom_safety.feedback.title')} leaveQuestion={content !== '' && isUnsent(sending)}>
      <Card title={t('dom_safety.feedback.type_label')}>
        <ChoiceChips
          label={t('dom_safety.feedback.type_label')}
          choices={categories.map(([value, icon]) => ({
            value,
            icon,
            label: t(`dom_safety.feedback.cat_${value}`),
          }))}
          chosen={category}
          onChoose={setCategory}
        />
      </Card>
      <WordsCard
        title={t('dom_safety.feedback.content_label')}
        placeholder={t('dom_safety.feedback.ph_content')}
        value={content}
        onChange={setContent}
      />
      <ContactCard placeholder={t('dom_safety.feedback.ph_contact')} value={contact} onChange={setContact} />
      <Button
        label={t('dom_safety.feedback.submit')}
        busy={sending.isPending}
        disabled={!content.trim()}
        onPress={() => void submit()}
      />
    </ScrollScreen>
  );
}
