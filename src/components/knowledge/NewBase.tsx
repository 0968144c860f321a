/*
 * Collects the name, description and visibility of a new base and hands them with the files to a
 * maker, which does the sending. UploadSheet gathers the files and calls `send`. If sending fails
 * after the base was made, the fields give way to a notice and the button offers to upload the
 * rest, so the next try goes through the same maker.
 */
import { useState } from 'react';

import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { createBaseMaker } from '@/lib/knowledge/newBase';
import { useSupportedTypes } from '@/lib/knowledge/queries';

import { UploadSheet } from './UploadSheet';

interface NewBaseProps {
  onCreated: () => void;
  onClose: () => void;
}

/** Describes a new base and fills it with its first files. */
export function NewBase({ onCreated, onClose }: NewBaseProps) {
  const { t } = useTranslation();
  // The function is passed without calling it, so React makes the maker for the first render and
  // keeps it. A new one on each render would forget that the base already exists.
  const [maker] = useState(createBaseMaker);
  /** Some of the files did not arrive. */
  const [exists, setExists] = useState(false);
  // Empty until the types have loaded, which makes the hint an empty string that UploadSheet
  // doesn't draw.
  const { data: types = [] } = useSupportedTypes();
  const [name, setName] = useState('');
  const [description, setDescription] = useState('');
  const [visibility, setVisibility] = useState<'private' | 'public'>('private');
  // Trimmed before any use, so a name of nothing but spaces counts as missing and a blank
  // description doesn't count as begun.
  const base = { name: name.trim(), description: description.trim(), visibility };

  // At most twelve types are listed: with 15 of them, twelve appear followed by "…". Changing just
  // the visibility doesn't make the form begun.
  return (
    <UploadSheet
      title={t('knowledge.create')}
      submitLabel={exists ? t('common.upload') : t('dom_misc.knowledge.create_and_index')}
      hint={types.slice(0, 12).join(', ') + (types.length > 12 ? '…' : '')}
      missing={base.name ? undefined : t('knowledge.name_placeholder')}
      isBegun={Boolean(base.name || base.description)}
      send={(files, watch) => maker.send({ ...base, files }, watch)}
      onSent={onCreated}
      onFailed={(error) => {
        // The maker isn't React state, so its answer is copied into state to bring about a new
        // render.
        setExists(maker.exists());
        void dialog.alert(errorText(t, error, t('knowledge.failed_create')));
      }}
      onClose={onClose}
    >
      {exists ? (
        <Text role="status" color="textSecondary">
          {t('knowledge.created_in_part', { name: base.name })}
        </Text>
      ) : (
        <>
          <Input
            label={t('knowledge.name')}
            placeholder={t('knowledge.name_placeholder')}
            value={name}
            onChangeText={setName}
          />
          <Input
            multiline
            label={t('common.description')}
            placeholder={t('knowledge.description_placeholder')}
            value={description}
            onChangeText={setDescription}
          />
          <Text kind="note">{t('dom_kbmarket.visibility_label')}</Text>
          <ViewSwitch
            kind="radio"
            current={visibility}
            onChange={setVisibility}
            views={[
              { value: 'private', label: t('dom_kbmarket.public_off'), icon: 'lock' },
              { value: 'public', label: t('dom_kbmarket.public_on'), icon: 'globe' },
            ]}
          />
        </>
      )}
    </UploadSheet>
  );
}
