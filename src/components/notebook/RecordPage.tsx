import { DocumentPage } from '@/components/page/DocumentPage';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { markdownToHtml } from '@/lib/markup';
import type { NotebookRecord } from '@/lib/notebook/client';

/** All that was saved. It may be as long as a whole chat and carry HTML, so a page shows it. */
export function RecordPage({ record, onClose }: { record: NotebookRecord; onClose: () => void }) {
  const { t } = useTranslation();
  const title = record.title || t('common.detail');
  return (
    <Modal visible fullScreen scrollable={false} title={title} onClose={onClose}>
      <DocumentPage title={title} html={markdownToHtml(record.output)} />
    </Modal>
  );
}
