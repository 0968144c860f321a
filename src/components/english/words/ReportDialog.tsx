import { useMutation } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { reportContent } from '@/lib/english/client';

/** How long the thanks are seen. */
const glance = 1200;

interface ReportDialogProps {
  /** The word on the screen, if there is one. */
  wordId: number | null;
  /** Kept by the screen, so that closing the dialog loses nothing. */
  note: string;
  onChangeNote: (note: string) => void;
  onClose: () => void;
}

/** Tells the editors what is wrong with a word's card. */
export function ReportDialog({ wordId, note, onChangeNote, onClose }: ReportDialogProps) {
  const { t } = useTranslation();
  const [hasNoTarget, setNoTarget] = useState(false);
  const sending = useMutation({
    mutationFn: (targetRef: string) => reportContent({ targetKind: 'word', targetRef, note }),
    onSuccess: () => onChangeNote(''),
  });

  const { isSuccess } = sending;
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isSuccess) return;
    const timer = setTimeout(() => close(), glance);
    return () => clearTimeout(timer);
  }, [isSuccess]);

  const error = hasNoTarget
    ? t('english.learn.report_no_target')
    : sending.isError
      ? t('english.learn.report_failed')
      : undefined;

  return (
    <Modal visible centered title={t('english.learn.report')} onClose={onClose}>
      {isSuccess ? (
        <Text role="status" color="successText">
          {t('english.learn.report_sent')}
        </Text>
      ) : (
        <View style={styles.form}>
          <Input
            multiline
            autoFocus
            placeholder={t('english.learn.report_placeholder')}
            value={note}
            onChangeText={onChangeNote}
            error={error}
            style={styles.note}
          />
          <View style={styles.buttons}>
            <Button kind="quiet" label={t('english.learn.stay')} onPress={onClose} style={styles.button} />
            <Button
              label={t('english.learn.report')}
              busy={sending.isPending}
              onPress={() => (wordId === null ? setNoTarget(true) : sending.mutate(String(wordId)))}
              style={styles.button}
            />
          </View>
        </View>
      )}
    </Modal>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.base },
  note: { minHeight: 90 },
  buttons: { flexDirection: 'row', gap: spacing.sm },
  button: { flex: 1 },
});
