import { setStringAsync } from 'expo-clipboard';
import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';

import { useTranslation } from '@/i18n';
import type { ChatMessageView, Conversation } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { openFile } from '@/lib/openFile';
import type { ChatPageMessage } from '@/pages/chat/contract';

import type { TranscriptPage } from './Transcript';
import { useQuizRecords } from './useQuizRecords';
import { useReadAloud } from './useReadAloud';

/** Does what taps in the transcript ask for, and holds what they open over the screen. */
export function usePageMessages(chat: Conversation, page: TranscriptPage, pageLoads: number) {
  const { t } = useTranslation();
  const router = useRouter();
  const { spokenId, speak, stop } = useReadAloud();
  const quizzes = useQuizRecords(chat, page, pageLoads);
  const [edited, setEdited] = useState<ChatMessageView>();
  const [image, setImage] = useState<string>();
  const [toast, setToast] = useState<string>();
  const isAsking = useRef(false);

  const { replyFailures } = chat;
  useEffect(() => page.current?.call('unlockReplies'), [page, replyFailures]);

  const rowOf = (id: number) => chat.rows.find((row) => row.id === id);

  function hear(message: Exclude<ChatPageMessage, { type: 'qv_older' }>) {
    switch (message.type) {
      case 'qv_speak':
        return void speak(message.id, rowOf(message.id)?.content ?? '');
      case 'qv_speak_stop':
        return stop();
      case 'qv_msg_action':
        return act(message.kind, message.id);
      case 'qv_branch_nav':
        return chat.showBranch(message.id, message.step);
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
      case 'quiz_submit':
        return void quizzes.submit(message.turnId, message.questionId, message.answer);
      case 'quiz_bookmark':
        return void quizzes.bookmark(message.turnId, message.questionId, !message.bookmarked);
      case 'research_confirm':
        return void chat.confirmOutline(message.outline);
      case 'askuser_submit':
        return chat.replyToQuestion({ text: message.text, answers: message.answers }, message.id);
    }
  }

  function act(kind: 'copy' | 'regen' | 'delete' | 'edit' | 'retry', id: number) {
    const row = rowOf(id);
    if (!row) return;
    if (kind === 'copy') void copy(row);
    if (kind === 'regen') chat.regenerate();
    if (kind === 'retry') chat.retry();
    if (kind === 'edit' && chat.canSend) setEdited(row);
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

  return { hear, spokenId, edited, setEdited, image, setImage, toast, setToast };
}
