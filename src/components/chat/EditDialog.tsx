import { useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';

import { SubmitRow } from '@/components/ui/fields/SubmitRow';
import { borderRadius, fontSize, spacing, useTheme } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';

interface EditDialogProps {
  /** The question as it was asked. */
  text: string;
  onClose: () => void;
  /** Gives false where it can't be sent now: the dialog then keeps what was typed. */
  onResend: (text: string) => boolean;
}

/** Words a question anew; the answer to it becomes a branch beside the old one. */
export function EditDialog({ text, onClose, onResend }: EditDialogProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [edited, setEdited] = useState(text);
  const isChanged = edited.trim() !== '' && edited.trim() !== text;

  return (
    <Modal visible centered title={t('chat.edit_message')} leaveQuestion={isChanged} onClose={onClose}>
      <TextInput
        value={edited}
        onChangeText={setEdited}
        aria-label={t('chat.edit_message')}
        multiline
        autoFocus
        style={[
          styles.field,
          { color: colors.text, backgroundColor: colors.inputBg, outlineColor: colors.primary },
        ]}
      />
      <SubmitRow
        label={t('chat.edit_resend')}
        disabled={!isChanged}
        onSubmit={() => onResend(edited.trim()) && onClose()}
        onCancel={onClose}
      />
    </Modal>
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 90,
    maxHeight: 240,
    marginBottom: spacing.lg,
    padding: spacing.md,
    borderRadius: borderRadius.md,
    fontSize: fontSize.base,
    lineHeight: 22,
    textAlignVertical: 'top',
  },
});
