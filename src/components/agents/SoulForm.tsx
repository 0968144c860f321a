/*
 * Makes a new personality or changes an existing one in a window. What is typed goes into a kept
 * form, and save sends the trimmed values through one of two mutations. Only success closes the
 * window; a failure shows a message and leaves the words in place.
 */
import { StyleSheet } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/fields/Input';
import { spacing } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { freeId, soulIdOf, useCreateSoul, useUpdateSoul, type SoulTemplate } from '@/lib/agents';
import { dialog } from '@/lib/dialog';
import { useKeptForm } from '@/lib/drafts';
import { errorText, record, text } from '@/lib/http';

interface SoulFormProps {
  /** The template to change; without it, a new one is made. */
  soul?: SoulTemplate;
  /** The ids of all templates. */
  taken: readonly string[];
  onClose: () => void;
}

/** Stays open with all that was written where it could not be saved. */
export function SoulForm({ soul, taken, onClose }: SoulFormProps) {
  const { t } = useTranslation();
  const creating = useCreateSoul();
  const updating = useUpdateSoul();
  // The starting values serve twice: as the fallback when a kept form is read back, and as the
  // measure of whether anything was changed.
  const given = { name: soul?.name ?? '', content: soul?.content ?? '' };
  // The id is part of the key, so each template has a draft of its own, and new ones share the key
  // without an id.
  const [{ name, content }, change] = useKeptForm(`soul ${soul?.id ?? ''}`, given, (kept) => {
    const form = record(kept);
    return { name: text(form.name, given.name), content: text(form.content, given.content) };
  });
  const isBusy = creating.isPending || updating.isPending;

  function save() {
    const written = { name: name.trim(), content: content.trim() };
    // Checked after trimming, so a name of spaces alone is refused. The content may be empty.
    if (!written.name) return void dialog.alert(t('agents.name_required'));
    // Takes the words for one kind of failure and returns the handler that shows them with the
    // error.
    const fail = (words: string) => (error: Error) => void dialog.alert(errorText(t, error, words));
    if (soul) {
      const callbacks = { onSuccess: onClose, onError: fail(t('agents.save_failed')) };
      return updating.mutate({ id: soul.id, ...written }, callbacks);
    }
    // The id is derived from the name and the time, then matched against those taken, so that a
    // new template does not land on an existing one.
    const id = freeId(soulIdOf(written.name, Date.now()), taken);
    creating.mutate({ id, ...written }, { onSuccess: onClose, onError: fail(t('agents.create_failed')) });
  }

  // Each field changes the form through a function and copies the rest, so neither overwrites the
  // other. Typing the old text back makes the form equal to the given values, and leaving asks no
  // question.
  return (
    <Modal
      visible
      avoidKeyboard
      title={soul ? t('common.edit') : t('agents.create_soul')}
      leaveQuestion={!isBusy && (name !== given.name || content !== given.content)}
      onClose={() => !isBusy && onClose()}
    >
      <Input
        label={t('agents.name')}
        placeholder={t('agents.soul_name_placeholder')}
        value={name}
        onChangeText={(next) => change((form) => ({ ...form, name: next }))}
      />
      <Input
        multiline
        label={t('agents.persona')}
        placeholder={t('agents.soul_content_placeholder')}
        value={content}
        onChangeText={(next) => change((form) => ({ ...form, content: next }))}
        containerStyle={styles.part}
        style={styles.content}
      />
      <Button
        label={t(soul ? 'common.save' : 'common.create')}
        busy={isBusy}
        onPress={save}
        style={styles.part}
      />
    </Modal>
  );
}

const styles = StyleSheet.create({
  part: { marginTop: spacing.base },
  content: { height: 200 },
});
