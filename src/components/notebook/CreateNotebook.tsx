import { useState } from 'react';

import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/fields/Input';
import { spacing } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { useCreateNotebook } from '@/lib/notebook/queries';

/** Stays open with the name where the notebook could not be made. */
export function CreateNotebook({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const [name, setName] = useState('');
  const create = useCreateNotebook();

  const submit = () =>
    create.mutate(
      { name: name.trim() },
      {
        onSuccess: onClose,
        onError: (error) => void dialog.alert(errorText(t, error, t('notebook.failed_create'))),
      },
    );

  return (
    <Modal visible avoidKeyboard title={t('notebook.create_title')} onClose={onClose}>
      <Input
        autoFocus
        placeholder={t('notebook.name_placeholder')}
        value={name}
        onChangeText={setName}
        onSubmitEditing={() => name.trim() && submit()}
      />
      <Button
        label={t('common.create')}
        busy={create.isPending}
        disabled={!name.trim()}
        onPress={submit}
        style={{ marginTop: spacing.base }}
      />
    </Modal>
  );
}
