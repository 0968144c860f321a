import { setStringAsync } from 'expo-clipboard';
import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';

import { useTranslation } from '@/i18n';
import type { ChatMessageView } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { openFile } from '@/lib/openFile';
import type { ChatPageMessage } from '@/pages/chat/contract';

import type { TranscriptPage } from './Transcript';
import { useReadAloud } from './useReadAloud';

interface RowsChat {
  rows: readonly ChatMessageView[];
  /** `id` names the answer that shall be given anew. */
  regenerate(id: number): void;
  retry(): void;
  /** Rejects with the reason, and then nothing is removed. */
  remove(id: number): Promise<void>;
}

/** What can be done with the rows of any transcript, and what that opens over the screen. */
export function useRowActions(chat: RowsChat, page: TranscriptPage) {
  const { t } = useTranslation();
  const router = useRouter();
  const { spokenId, speak, stop } = useReadAloud();
  const [image, setImage] = useState<string>();
  const [toast, setToast] = useState<string>();
  const isAsking = useRef(false);

  const rowOf = (id: number) => chat.rows.find((row) => row.id === id);

  function hear(message: ChatPageMessage) {
    switch (message.type) {
      case 'qv_speak':
        return void speak(message.id, rowOf(message.id)?.content ?? '');
      case 'qv_speak_stop':
        return stop();
      case 'qv_msg_action':
        return act(message.kind, message.id);
      case 'qv_image':
        return setImage(message.url);
      case 'qv_open_file':
        return void openFile(message.url, message.filename).catch(() =>
          dialog.alert(t('chat.open_file_failed')),
        );
      case 'copy_code':
        return void setStringAsync(message.text).then(() => setToast(t('chat.copied')));
      case 'compliance_youth':
        return router.navigate('/(modal)/youth');
    }
  }

  function act(kind: 'copy' | 'regen' | 'delete' | 'edit' | 'retry', id: number) {
    const row = rowOf(id);
    if (!row) return;
    if (kind === 'copy') void copy(row);
    if (kind === 'regen') chat.regenerate(id);
    if (kind === 'retry') chat.retry();
    if (kind === 'delete') void remove(row);
  }

  async function copy({ id, content }: ChatMessageView) {
    await setStringAsync(content.trim());
    page.current?.call('qvMarkCopied', id, t('chat.copied'));
  }

  async function remove({ id }: ChatMessageView) {
    // Two quick taps ask once.
    if (isAsking.current) return;
    isAsking.current = true;
    const isRemoved = await dialog.confirm({
      title: t('chat.delete_answer'),
      message: t('chat.delete_answer_confirm'),
      confirmText: t('common.delete'),
      destructive: true,
      action: () => chat.remove(id),
    });
    isAsking.current = false;
    if (isRemoved) setToast(t('chat.deleted'));
  }

  return { hear, spokenId, image, setImage, toast, setToast };
}
