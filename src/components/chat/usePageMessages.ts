import { useEffect, useState } from 'react';

import type { ChatMessageView, Conversation } from '@/lib/chat';
import type { ChatPageMessage } from '@/pages/chat/contract';

import type { TranscriptPage } from './Transcript';
import { useQuizRecords } from './useQuizRecords';
import { useRowActions } from './useRowActions';

/** Does what taps in the tutor's transcript ask for, and holds what they open over the screen. */
export function usePageMessages(chat: Conversation, page: TranscriptPage, pageLoads: number) {
  const rows = useRowActions(chat, page);
  const quizzes = useQuizRecords(chat, page, pageLoads);
  const [edited, setEdited] = useState<ChatMessageView>();

  const { replyFailures } = chat;
  useEffect(() => page.current?.call('unlockReplies'), [page, replyFailures]);

  function hear(message: ChatPageMessage) {
    switch (message.type) {
      case 'qv_branch_nav':
        return chat.showBranch(message.id, message.step);
      case 'quiz_submit':
        return void quizzes.submit(message.turnId, message.questionId, message.answer);
      case 'quiz_bookmark':
        return void quizzes.bookmark(message.turnId, message.questionId, !message.bookmarked);
      case 'research_confirm':
        return void chat.confirmOutline(message.outline);
      case 'askuser_submit':
        return chat.replyToQuestion({ text: message.text, answers: message.answers }, message.id);
      case 'qv_msg_action':
        if (message.kind === 'edit' && chat.canSend) setEdited(chat.rows.find(({ id }) => id === message.id));
    }
    rows.hear(message);
  }

  return { ...rows, hear, edited, setEdited };
}
