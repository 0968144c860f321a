/*
 * Asks before a knowledge base is indexed anew, hands the mutation to the dialog as its action,
 * and reports the start only when the confirmation comes back truthy.
 */
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { useReindexBase } from '@/lib/knowledge/queries';

export function useAskToReindex() {
  const { t } = useTranslation();
  const { mutateAsync: reindex } = useReindexBase();

  return async (name: string) => {
    const started = await dialog.confirm({
      title: t('knowledge.reindex'),
      message: t('knowledge.reindex_confirm', { name }),
      confirmText: t('knowledge.reindex'),
      action: () => reindex(name),
    });
    if (started) void dialog.alert(t('knowledge.reindex_started'), { title: t('common.done') });
  };
}
