/*
 * Loads one file of a base and shows it in a modal according to the `kind` the loader reports.
 * `content` picks between an error with a retry, a waiting notice, text, a zoomable image, and an
 * explanation with a button that opens the file elsewhere. An image that can't be drawn sets
 * `isUnreadable`, and the next render falls through to that explanation. Deleting is left to the
 * parent.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { ZoomImage } from '@/components/ui/ZoomImage';
import { useTranslation, type Translate } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import type { KnowledgeFile } from '@/lib/knowledge/client';
import { useFileView } from '@/lib/knowledge/queries';
import { fileAddress, type KnowledgeFileView } from '@/lib/knowledge/viewer';
import { openFile } from '@/lib/openFile';

interface FileViewerProps {
  base: string;
  file: KnowledgeFile;
  onClose: () => void;
  /** Missing where the person may not delete it. */
  onDelete?: () => void;
}

/** Shows a text or a picture of a base. Whatever else it holds opens in another app. */
export function FileViewer({ base, file, onClose, onDelete }: FileViewerProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { data: view, error, isFetching, refetch } = useFileView(base, file);
  // Set by the image's own error, and nothing here clears it again, so it lasts as long as this
  // viewer stays mounted.
  const [isUnreadable, setUnreadable] = useState(false);

  // Built once and used in two branches of `content`. A failed opening ends in a dialog here, so
  // the promise isn't left with an unhandled rejection.
  const open = (
    <Button
      icon="open-outline"
      label={t('common.open')}
      onPress={() =>
        void openFile(fileAddress(base, file), file.name).catch(() =>
          dialog.alert(t('chat.open_file_failed')),
        )
      }
    />
  );

  // The order of the checks matters: an error comes before missing data, as a failed first load
  // has both and would otherwise look like waiting.
  function content() {
    // During a retry `isFetching` hides the old error, so the person sees the notice, or the data
    // if there is any, instead of a failure that may be over.
    if (error && !isFetching) {
      return (
        <>
          <ListNotice text={errorText(t, error)} onRetry={() => void refetch()} />
          <Text kind="note" color="textSecondary" centered>
            {t('knowledge.viewer_tap_open', { name: file.name })}
          </Text>
          {open}
        </>
      );
    }
    if (!view) return <ListNotice />;
    if (view.kind === 'text') {
      return (
        <ScrollView style={[styles.text, { backgroundColor: colors.surfaceLight }]}>
          <Text selectable kind="code">
            {view.text || t('knowledge.empty_file')}
          </Text>
        </ScrollView>
      );
    }
    // An unreadable image fails this test and goes on to the explanation below, where it can still
    // be opened in another app.
    if (view.kind === 'image' && !isUnreadable) {
      return <ZoomImage uri={view.url} label={file.name} onError={() => setUnreadable(true)} />;
    }
    return (
      <>
        <Text color="textSecondary">{whyNotHere(t, view)}</Text>
        {open}
      </>
    );
  }

  return (
    <Modal visible scrollable={false} title={file.name || t('common.untitled')} onClose={onClose}>
      <View style={styles.content}>
        {content()}
        {onDelete && <Button kind="outlined" destructive label={t('common.delete')} onPress={onDelete} />}
      </View>
    </Modal>
  );
}

/**
 * Images that failed to draw end in the last case too, with the wording for binary files. The size
 * is turned from bytes into units of 1024 with one decimal: 1536 becomes "1.5".
 */
function whyNotHere(t: Translate, { filename: name, kind, size }: KnowledgeFileView): string {
  if (kind === 'pdf') return t('knowledge.pdf_tap_open');
  if (kind === 'encoded') return t('knowledge.viewer_tap_open', { name });
  return t(kind === 'long' ? 'knowledge.long_text' : 'knowledge.binary_file', {
    size: (size / 1024).toFixed(1),
  });
}

/**
 * The modal is told not to scroll, so a long text scrolls inside its own box of at most 420, and
 * the buttons below stay in reach.
 */
const styles = StyleSheet.create({
  content: { flexShrink: 1, gap: spacing.md },
  text: { flexGrow: 0, maxHeight: 420, padding: spacing.md, borderRadius: borderRadius.md },
});
