/*
 * Uploads more files into an existing base by giving UploadSheet its texts, the upload call and
 * the steps after success or failure. A 409 answer leads to an offer to reindex the base, and
 * other errors are shown as text.
 */
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText, RequestError } from '@/lib/http';
import { uploadFiles } from '@/lib/knowledge/client';
import { useReindexBase } from '@/lib/knowledge/queries';

import { UploadSheet } from './UploadSheet';

interface AddFilesProps {
  /** The base that gets them. */
  name: string;
  onClose: () => void;
}

export function AddFiles({ name, onClose }: AddFilesProps) {
  const { t } = useTranslation();
  const { mutateAsync: reindex } = useReindexBase();

  function tellFailure(error: Error) {
    // The type is checked first, because a plain Error has no `status` to compare.
    if (!(error instanceof RequestError && error.status === 409)) {
      return void dialog.alert(errorText(t, error, t('knowledge.failed_upload')));
    }
    // Reindexing doesn't send the files again. The sheet stays open behind the question, so the
    // upload can be repeated from there.
    void dialog.confirm({
      title: t('knowledge.failed_upload'),
      message: t('knowledge.needs_reindex_upload'),
      confirmText: t('knowledge.reindex'),
      action: () => reindex(name),
    });
  }

  return (
    <UploadSheet
      title={t('knowledge.add_files')}
      submitLabel={t('common.upload')}
      send={(files, watch) => uploadFiles(name, files, watch)}
      onSent={() => {
        onClose();
        void dialog.alert(t('knowledge.upload_started'), { title: t('common.done') });
      }}
      onFailed={tellFailure}
      onClose={onClose}
    />
  );
}
