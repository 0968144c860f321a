import { ConfirmDialog } from '@/components/ui/windows/ConfirmDialog';
import { useTranslation } from '@/i18n';
import type { Conversation } from '@/lib/chat';

/** Asks before the tutor draws on knowledge bases that other people have published. */
export function MountDialog({ chat }: { chat: Conversation }) {
  const { t } = useTranslation();
  const { mountRequest, confirmMount, declineMount } = chat;
  if (!mountRequest) return null;
  const { names, creators, isBusy, error } = mountRequest;
  const question = t('chat.mount_question', { names: names.join('、') });
  return (
    <ConfirmDialog
      visible
      title={t('chat.mount_title')}
      message={
        creators.length > 0
          ? `${question}\n${t('chat.mount_creator', { creator: creators.join('、') })}`
          : question
      }
      busy={isBusy}
      error={error}
      buttons={[
        { text: t('common.cancel'), style: 'cancel', onPress: declineMount },
        { text: t('common.confirm'), onPress: confirmMount },
      ]}
    />
  );
}
