import { StyleSheet, View } from 'react-native';

import { DocumentPage } from '@/components/page/DocumentPage';
import { spacing } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { markdownToHtml } from '@/lib/markup';
import type { NotebookRecord } from '@/lib/notebook/client';
import { readTranscript } from '@/lib/notebook/savedChat';

/** All that was saved. It may be as long as a whole chat and carry HTML, so a page shows it. */
export function RecordPage({ record, onClose }: { record: NotebookRecord; onClose: () => void }) {
  const { t } = useTranslation();
  const title = record.title || t('common.detail');
  const text = record.type === 'chat' ? readTranscript(t, record.output) : record.output;
  return (
    <Modal visible fullScreen scrollable={false} title={title} onClose={onClose}>
      <View style={styles.text}>
        <DocumentPage title={title} html={markdownToHtml(text)} />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  // Begins where the title does.
  text: { flex: 1, marginHorizontal: -spacing.base },
});
