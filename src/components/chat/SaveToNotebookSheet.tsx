import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { Chip } from '@/components/ui/fields/Chip';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { Input } from '@/components/ui/fields/Input';
import { SubmitRow } from '@/components/ui/fields/SubmitRow';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import { beginningOf } from '@/lib/markup';
import { useNotebooks, useSaveChatToNotebook } from '@/lib/notebook/queries';
import {
  lastTurns,
  roleNames,
  savedChat,
  suggestTitle,
  toSavedMessage,
  type SavedMessage,
} from '@/lib/notebook/savedChat';

interface SaveToNotebookSheetProps {
  visible: boolean;
  onClose: () => void;
  onSaved?: () => void;
  /** The conversation as it shows, in order. */
  messages: readonly SavedMessage[];
  sessionId: string;
  capability: string;
}

export function SaveToNotebookSheet({ visible, ...form }: SaveToNotebookSheetProps) {
  const { t } = useTranslation();
  return (
    <Modal
      visible={visible}
      onClose={form.onClose}
      title={t('notebook.save_to_notebook')}
      fullScreen
      scrollable={false}
    >
      <SaveForm {...form} />
    </Modal>
  );
}

/** What the person has not touched follows the conversation, which may still grow: the title and the choices. */
function SaveForm({
  onClose,
  onSaved,
  messages: shown,
  sessionId,
  capability,
}: Omit<SaveToNotebookSheetProps, 'visible'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const notebooks = useNotebooks();
  const save = useSaveChatToNotebook();
  const [typedTitle, setTitle] = useState<string>();
  const [chosenMessages, setChosenMessages] = useState<number[]>();
  const [chosenNotebooks, setChosenNotebooks] = useState<string[]>();

  const messages = shown.map(toSavedMessage);
  const everything = [...messages.keys()];
  const title = typedTitle ?? suggestTitle(messages);
  const selected = chosenMessages ?? everything;
  const notebookIds = chosenNotebooks ?? notebooks.data?.slice(0, 1).map(({ id }) => id) ?? [];

  const quickChoices = [
    { label: t('notebook.select_all'), positions: everything },
    { label: t('notebook.clear'), positions: [] },
    { label: t('notebook.last_turn'), positions: lastTurns(messages, 1) },
    { label: t('notebook.last_3_turns'), positions: lastTurns(messages, 3) },
  ];

  function submit() {
    const record = savedChat(messages, selected, { notebookIds, title, sessionId, capability });
    const onSuccess = () => {
      onSaved?.();
      onClose();
    };
    save.mutate(record, { onSuccess });
  }

  const header = (
    <>
      <Input
        label={t('common.title')}
        value={title}
        onChangeText={setTitle}
        placeholder={t('notebook.title_placeholder')}
      />

      <Heading text={t('notebook.notebooks')} />
      {notebooks.data?.map(({ id, name, icon, color, record_count }) => (
        <ChoiceRow
          key={id}
          icon={icon === 'book' ? 'bookOpen' : 'folder'}
          iconColor={color || colors.textSecondary}
          label={name}
          note={String(record_count)}
          checked={notebookIds.includes(id)}
          onPress={() => setChosenNotebooks(toggled(notebookIds, id))}
        />
      ))}
      {notebooks.isPending && <ListNotice />}
      {notebooks.data?.length === 0 && <ListNotice text={t('notebook.no_notebooks')} />}
      {!notebooks.data && notebooks.error && (
        <ListNotice text={errorText(t, notebooks.error)} onRetry={() => void notebooks.refetch()} />
      )}

      <Heading text={t('notebook.messages')} note={`${selected.length} / ${messages.length}`} />
      <View style={styles.quickChoices}>
        {quickChoices.map(({ label, positions }) => (
          <Chip key={label} label={label} onPress={() => setChosenMessages(positions)} />
        ))}
      </View>
    </>
  );

  return (
    <>
      <FlatList
        style={styles.form}
        keyboardShouldPersistTaps="handled"
        ListHeaderComponent={header}
        data={messages}
        keyExtractor={(_, position) => String(position)}
        renderItem={({ item, index: position }) => (
          <MessageChoice
            message={item}
            checked={selected.includes(position)}
            onPress={() => setChosenMessages(toggled(selected, position))}
          />
        )}
      />

      {save.error && (
        <Text role="alert" kind="note" color="dangerText" style={styles.error}>
          {errorText(t, save.error)}
        </Text>
      )}
      <View style={styles.footer}>
        <SubmitRow
          label={t('common.save')}
          busy={save.isPending}
          disabled={selected.length === 0 || notebookIds.length === 0}
          onSubmit={submit}
          onCancel={onClose}
        />
      </View>
    </>
  );
}

interface MessageChoiceProps {
  message: SavedMessage;
  checked: boolean;
  onPress: () => void;
}

function MessageChoice({ message: { role, content }, ...choice }: MessageChoiceProps) {
  const { t } = useTranslation();
  const label = beginningOf(content, 60) || t('dom_comp.msg_empty');
  return <ChoiceRow label={label} detail={roleNames(t)[role]} {...choice} />;
}

function Heading({ text, note }: { text: string; note?: string }) {
  return (
    <View style={styles.heading}>
      <Text role="heading" aria-level={2} kind="note" style={styles.headingText}>
        {text}
      </Text>
      {note && (
        <Text kind="note" color="textSecondary">
          {note}
        </Text>
      )}
    </View>
  );
}

const toggled = <Item,>(chosen: Item[], item: Item): Item[] =>
  chosen.includes(item) ? chosen.filter((other) => other !== item) : [...chosen, item];

const styles = StyleSheet.create({
  form: { flex: 1 },
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginTop: spacing.base,
    marginBottom: spacing.xs,
  },
  headingText: { fontWeight: fontWeight.medium },
  quickChoices: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginBottom: spacing.xs },
  error: { marginTop: spacing.sm },
  footer: { marginTop: spacing.md },
});
