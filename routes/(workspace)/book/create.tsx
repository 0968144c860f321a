import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ProposalCard } from '@/components/book/ProposalCard';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { useGoBack } from '@/components/frame/useGoBack';
import { SourceChoices } from '@/components/sources/SourceChoices';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Input } from '@/components/ui/fields/Input';
import { Steps } from '@/components/ui/figures/Steps';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { BusyOverlay } from '@/components/ui/windows/BusyOverlay';
import { useTranslation, type TextKey } from '@/i18n';
import type { BookProposal, NewBook } from '@/lib/books/client';
import { useConfirmProposal, useCreateBook } from '@/lib/books/queries';
import { dialog } from '@/lib/dialog';
import { useKeptText } from '@/lib/drafts';
import { errorText, RequestError } from '@/lib/http';
import { isUnsent } from '@/lib/query';
import { toggled, type Source } from '@/lib/sources/queries';

const tabs = [
  { value: 'knowledge', label: 'book.tab_kb' },
  { value: 'notebooks', label: 'book.tab_notebooks' },
  { value: 'questions', label: 'book.tab_questions' },
  { value: 'chats', label: 'book.tab_chats' },
] as const satisfies { value: string; label: TextKey }[];

type Tab = (typeof tabs)[number]['value'];

/** First what the book is about, then the plan that the server makes of it. */
export default function BookCreatorScreen() {
  const { t, language: ownLanguage } = useTranslation();
  const router = useRouter();
  const goBack = useGoBack();
  const creating = useCreateBook();
  const confirming = useConfirmProposal();

  const [intent, setIntent] = useKeptText('book');
  const [language, setLanguage] = useState<string>(ownLanguage);
  const [tab, setTab] = useState<Tab>('knowledge');
  const [chosen, setChosen] = useState<Record<Tab, Source[]>>({
    knowledge: [],
    notebooks: [],
    questions: [],
    chats: [],
  });
  const [plan, setPlan] = useState<{ id: string; proposal: BookProposal } | null>(null);

  function create() {
    if (!intent.trim()) return void dialog.alert(t('book.intent_required'));
    const keys = (kind: Tab) => chosen[kind].map(({ key }) => key);
    const wish = {
      user_intent: intent.trim(),
      language,
      knowledge_bases: keys('knowledge'),
      notebooks: keys('notebooks'),
      question_categories: keys('questions').map(Number),
      chats: keys('chats'),
    };
    creating.mutate(wish, {
      onSuccess: (book) => void showPlan(book),
      onError: (error) => void dialog.alert(whyNoPlan(error)),
    });
  }

  async function showPlan({ id, proposal }: NewBook) {
    if (proposal && !isUsable(proposal)) return void dialog.alert(t('dom_ws.proposal_invalid_retry'));
    if (id && proposal) return setPlan({ id, proposal });
    if (id) return openBook(id);
    await dialog.alert(t('book.created'), { title: t('common.done') });
    goBack();
  }

  function goToWish() {
    setPlan(null);
    creating.reset();
  }

  function whyNoPlan(error: Error) {
    const isOdd = `${error instanceof RequestError && error.code} ${error.message}`.includes(
      'book_ideation_failed',
    );
    return isOdd ? t('dom_ws.proposal_invalid_retry') : errorText(t, error);
  }

  const openBook = (bookId: string) =>
    router.replace({ pathname: '/(workspace)/book/[bookId]', params: { bookId } });

  const busyText = creating.isPending
    ? t('book.creating_book')
    : confirming.isPending
      ? t('book.submitting')
      : null;

  if (plan) {
    return (
      <ScrollScreen
        title={`${t('book.step_proposal')} (2/3)`}
        leaveQuestion={isUnsent(confirming)}
        onBack={goToWish}
      >
        <Steps count={3} current={1} />
        <ProposalCard proposal={plan.proposal} onChange={(proposal) => setPlan({ ...plan, proposal })} />
        <Button
          label={t('book.confirm_build_spine')}
          onPress={() =>
            confirming.mutate(plan, {
              onSuccess: () => openBook(plan.id),
              onError: (error) => void dialog.alert(errorText(t, error)),
            })
          }
        />
        <BusyOverlay text={busyText} />
      </ScrollScreen>
    );
  }

  return (
    <ScrollScreen title={t('book.create_title')} leaveQuestion={intent !== '' && isUnsent(creating)}>
      <Steps count={3} current={0} />
      <Card hint={t('book.user_intent')}>
        <Input
          multiline
          placeholder={t('book.intent_placeholder')}
          value={intent}
          onChangeText={setIntent}
          style={styles.intent}
        />
      </Card>
      <Card title={t('book.language')}>
        <ChoiceChips
          label={t('book.language')}
          choices={[
            { value: 'zh', label: t('book.language_zh') },
            { value: 'en', label: t('book.language_en') },
          ]}
          chosen={language}
          onChoose={setLanguage}
        />
      </Card>
      <Card title={t('book.data_source')}>
        <ViewSwitch
          views={tabs.map(({ value, label }) => ({ value, label: t(label) }))}
          current={tab}
          onChange={setTab}
        />
        <View>
          <SourceChoices
            key={tab}
            kind={tab}
            chosen={chosen[tab]}
            onToggle={(source) => setChosen({ ...chosen, [tab]: toggled(chosen[tab], source) })}
            none={t('book.no_sources')}
          />
        </View>
      </Card>
      <Button label={t('book.generate_proposal')} onPress={create} />
      <BusyOverlay text={busyText} />
    </ScrollScreen>
  );
}

/** The model may give up without saying so. */
const isUsable = ({ title, description }: BookProposal) =>
  title.trim() !== '' && (title.trim() !== 'Untitled Book' || description.trim() !== '');

const styles = StyleSheet.create({ intent: { minHeight: 96 } });
