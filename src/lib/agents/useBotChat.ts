import { useEffect, useState } from 'react';

import type { AskUserReply } from '@/lib/chat';

import { BotChatRunner } from './runner';

export type BotChat = ReturnType<typeof useBotChat>;

/** The conversation with an agent. It holds for as long as the screen: key the screen by the agent's id. */
export function useBotChat(botId: string) {
  const [runner] = useState(() => new BotChatRunner(botId));
  useEffect(() => runner.open(), [runner]);
  const { messages, isLoaded, isReading, loadError, streaming } = runner.shown.useValue();
  const [replyFailures, setReplyFailures] = useState(0);

  return {
    rows: messages,
    live: runner.live,
    field: runner.field,
    isConnected: runner.isConnected.useValue(),
    isAnswerShown: true,
    /** How the saved conversation is read. */
    history: {
      data: isLoaded || messages.length > 0 ? messages : undefined,
      error: loadError,
      isFetching: isReading,
      refetch: runner.reload,
    },
    isAnswering: streaming,
    /** What the agent wants to know. */
    askUser: streaming ? undefined : messages.at(-1)?.asks,
    /** Rises when a reply could not go out, so that the questions can be answered again. */
    replyFailures,

    /** Gives false where it can't go out now: keep what was typed. */
    send: runner.send.bind(runner),
    stop: () => runner.stop(),
    retry: () => void runner.retry(),
    takeBack: (answerId: number) => runner.takeBack(answerId),
    remove: (id: number) => runner.remove(id),
    replyToQuestion({ text }: AskUserReply) {
      const words = text.trim();
      if (!words) runner.dismissQuestions();
      else if (!runner.send(words)) setReplyFailures((count) => count + 1);
    },
  };
}
