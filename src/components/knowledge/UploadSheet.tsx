/*
 * Holds the files picked for an upload, sends them through the caller's `send` and shows the
 * progress in the footer. `useIntake` owns the list, and the same object goes to FilesToUpload,
 * which fills it, and to `useUpload`, which sends from it. While sending runs, the list is locked
 * and the sheet refuses to close. What happens after success or failure is up to the caller, who
 * also has to close the sheet.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Meter } from '@/components/ui/figures/Meter';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { forUploads, useIntake } from '@/lib/intake';
import { useUpload } from '@/lib/knowledge/useUpload';
import type { UploadFile, UploadWatch } from '@/lib/upload';

import { FilesToUpload } from './FilesToUpload';

interface UploadSheetProps {
  title: string;
  /** Stands above the files. */
  children?: ReactNode;
  /** Stands below them. */
  hint?: string;
  submitLabel: string;
  /** What has to be filled in before anything is sent. */
  missing?: string;
  /** Something was typed, which would be lost like the files. */
  isBegun?: boolean;
  send: (files: UploadFile[], watch: UploadWatch) => Promise<void>;
  onSent: () => void;
  /** Those files that the server has are no longer listed. */
  onFailed: (error: Error) => void;
  onClose: () => void;
}

/** Gathers files and sends them. It stays open until the server has all of them. */
export function UploadSheet({
  title,
  children,
  hint,
  submitLabel,
  missing,
  isBegun = false,
  send,
  onSent,
  onFailed,
  onClose,
}: UploadSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Lives in this component, so the gathered files are gone once the sheet is unmounted.
  const intake = useIntake({ rules: forUploads });
  const { mutate, isPending, percent } = useUpload({ intake, send });
  const count = intake.files.length;

  function submit() {
    // The button isn't disabled for a missing field; pressing it says what is missing, and nothing
    // is sent.
    if (missing) return void dialog.alert(missing);
    mutate(undefined, { onSuccess: onSent, onError: onFailed });
  }

  // Is `false` when there is nothing to lose, so an untouched sheet closes without a question. One
  // picked file or some typed text is enough to ask.
  const leaveQuestion = (count > 0 || isBegun) && {
    title: t('knowledge.leave_title'),
    message: t('knowledge.leave_message'),
    confirmText: t('co_writer.leave_anyway'),
  };

  // The button also waits while files are still being read, as sending then would leave them out.
  const footer = (
    <View style={styles.footer}>
      {isPending && (
        <>
          <Text role="status" kind="note" color="textSecondary">
            {`${t('dom_misc.knowledge.uploading')} ${percent}%`}
          </Text>
          <Meter percent={percent} color={colors.primary} />
        </>
      )}
      <Button
        label={submitLabel}
        busy={isPending}
        disabled={count === 0 || intake.isReading}
        onPress={submit}
      />
    </View>
  );

  // During an upload the question is withheld and `onClose` does nothing, so no one is asked about
  // leaving when leaving isn't possible.
  return (
    <Modal
      visible
      avoidKeyboard
      title={title}
      footer={footer}
      leaveQuestion={!isPending && leaveQuestion}
      onClose={() => !isPending && onClose()}
    >
      <View style={styles.form}>
        {children}
        <Text kind="note" strong>
          {`${t('knowledge.files')} (${count})`}
        </Text>
        <FilesToUpload intake={intake} disabled={isPending} />
        {hint ? (
          <Text numberOfLines={2} kind="caption" color="textSecondary">
            {hint}
          </Text>
        ) : null}
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.md },
  footer: { gap: spacing.xs, marginTop: spacing.md },
});
