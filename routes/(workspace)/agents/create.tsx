import { useMutation } from '@tanstack/react-query';
import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CreationGate } from '@/components/agents/CreationGate';
import { previewOf } from '@/components/agents/SoulCard';
import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { SourceChoices } from '@/components/sources/SourceChoices';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { Input } from '@/components/ui/fields/Input';
import { Steps } from '@/components/ui/figures/Steps';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { useTranslation, type Language } from '@/i18n';
import { filterSoulsByLanguage, useCreateBot, useSouls } from '@/lib/agents';
import { useRealnameStatus } from '@/lib/compliance';
import { dialog } from '@/lib/dialog';
import { useKeptForm } from '@/lib/drafts';
import { errorText, oneOf, record, text } from '@/lib/http';
import { isUnsent } from '@/lib/query';
import { toggled, type Source } from '@/lib/sources/queries';

const newIdea = { name: '', description: '', language: 'zh' as Language };

function readIdea(kept: unknown): typeof newIdea {
  const { name, description, language } = record(kept);
  return { name: text(name), description: text(description), language: oneOf(language, ['zh', 'en'], 'zh') };
}

const titles = ['agents.create_title', 'dom_ws.step_select_soul', 'agents.select_assets'] as const;

/** Three steps to an agent: who it is, its personality, and what it may draw on. */
export default function CreateBotScreen() {
  const { t, language: ownLanguage } = useTranslation();
  const router = useRouter();
  const navigation = useNavigation();
  const realname = useRealnameStatus();
  const souls = useSouls();
  const { mutateAsync: createBot } = useCreateBot();
  const [{ name, description, language }, changeIdea, untilSent] = useKeptForm('agent', newIdea, readIdea);
  const creating = useMutation({
    mutationFn: untilSent((wish: Parameters<typeof createBot>[0]) => createBot(wish)),
  });

  const [step, setStep] = useState(0);
  const [nameError, setNameError] = useState('');
  const [soulId, setSoulId] = useState<string>();
  const [chosen, setChosen] = useState<Record<'knowledge' | 'notebooks', Source[]>>({
    knowledge: [],
    notebooks: [],
  });

  if (realname.data && (!realname.data.verified || realname.data.is_minor)) {
    return <CreationGate isMinor={realname.data.verified} check={realname} />;
  }

  const languages = [
    { value: 'zh', label: t('learning.lang_zh') },
    { value: 'en', label: t('learning.lang_en') },
  ] as const;

  const change = (changes: Partial<typeof newIdea>) => changeIdea((idea) => ({ ...idea, ...changes }));

  function finishNames() {
    if (!name.trim()) return setNameError(t('agents.name_required'));
    setStep(1);
  }

  const toggle = (kind: keyof typeof chosen) => (source: Source) =>
    setChosen((before) => ({ ...before, [kind]: toggled(before[kind], source) }));

  const create = () =>
    creating.mutate(
      {
        name: name.trim(),
        description: description.trim(),
        language,
        soulId,
        knowledge_bases: chosen.knowledge.map(({ key }) => key),
        notebooks: chosen.notebooks.map(({ key }) => key),
      },
      {
        onSuccess: ({ bot_id: botId }) => {
          if (navigation.isFocused())
            router.replace({ pathname: '/(workspace)/agents/[botId]', params: { botId } });
        },
        onError: (error) => void dialog.alert(errorText(t, error, t('agents.create_failed'))),
      },
    );

  const names = (
    <>
      <Card>
        <Input
          autoFocus
          label={t('agents.name')}
          placeholder={t('agents.name_placeholder')}
          error={nameError}
          value={name}
          onChangeText={(next) => {
            change({ name: next });
            setNameError('');
          }}
        />
        <Input
          multiline
          label={t('agents.description')}
          placeholder={t('agents.description_placeholder')}
          value={description}
          onChangeText={(next) => change({ description: next })}
          style={styles.description}
        />
      </Card>
      <Card title={t('settings.language')}>
        <ChoiceChips
          label={t('settings.language')}
          choices={languages}
          chosen={language}
          onChoose={(next) => change({ language: next })}
        />
      </Card>
      <Button label={t('common.next')} onPress={finishNames} />
    </>
  );

  const personality = (
    <>
      <Card title={name.trim()}>
        <Text color={description.trim() ? 'text' : 'textSecondary'}>
          {description.trim() || t('agents.auto_desc_hint')}
        </Text>
        <Text kind="note" color="textSecondary">
          {`${t('settings.language')}: ${languages.find(({ value }) => value === language)?.label}`}
        </Text>
      </Card>
      <Card title={t('agents.soul')}>
        <Loaded query={souls}>
          {(all) => {
            const offered = filterSoulsByLanguage(all, ownLanguage);
            if (offered.length === 0) return <ListNotice text={t('agents.no_souls')} />;
            return (
              <View role="radiogroup" aria-label={t('agents.soul')}>
                {offered.map((soul) => (
                  <ChoiceRow
                    key={soul.id}
                    kind="radio"
                    label={soul.name || soul.id}
                    detail={previewOf(soul)}
                    checked={soul.id === (soulId ?? offered[0]?.id)}
                    onPress={() => setSoulId(soul.id)}
                  />
                ))}
              </View>
            );
          }}
        </Loaded>
      </Card>
      <Button label={t('common.next')} onPress={() => setStep(2)} />
    </>
  );

  const count = chosen.knowledge.length + chosen.notebooks.length;
  const sources = (
    <>
      <Card title={t('book.knowledge_bases')}>
        <View>
          <SourceChoices
            kind="knowledge"
            chosen={chosen.knowledge}
            onToggle={toggle('knowledge')}
            none={t('agents.no_knowledge_bases')}
          />
        </View>
      </Card>
      <Card title={t('agents.notebooks')}>
        <View>
          <SourceChoices
            kind="notebooks"
            chosen={chosen.notebooks}
            onToggle={toggle('notebooks')}
            none={t('agents.no_notebooks')}
          />
        </View>
      </Card>
      {count > 0 && (
        <Text kind="note" color="textSecondary" centered>
          {t('agents.selected_count', { count })}
        </Text>
      )}
      {/* Only who is known to be no minor may go on. */}
      {realname.error && !realname.data && !realname.isFetching ? (
        <ListNotice text={t('agents.gate_check_failed')} onRetry={() => void realname.refetch()} />
      ) : (
        <Button label={t('common.create')} busy={creating.isPending || !realname.data} onPress={create} />
      )}
    </>
  );

  return (
    <ScrollScreen
      key={step}
      title={t(titles[step] ?? titles[0])}
      leaveQuestion={isUnsent(creating) && (name !== '' || description !== '')}
      onBack={step > 0 ? () => setStep(step - 1) : undefined}
    >
      <Steps count={3} current={step} />
      {[names, personality, sources][step]}
    </ScrollScreen>
  );
}

const styles = StyleSheet.create({ description: { minHeight: 96 } });
