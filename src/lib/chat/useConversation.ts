import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { useTranslation } from '@/i18n';
import type { Store } from '@/lib/store';

import { buildVisiblePath } from './branches';
import { useChat } from './ChatProvider';
import * as commands from './commands';
import { newCommandId } from './connection';
import { stripLeakedHandoffJson } from './content';
import type { ConversationState, Opening } from './conversation';
import { buildDisplayMessages } from './display';
import { openMasteryQuestion } from './mastery';
import { runnerFor } from './runner';
import { elapsedLabel, type AssistantStatus, type Turn } from './turn';
import type {
  AskUserCard,
  AskUserReply,
  ChatMessageView,
  MasterySessionMode,
  PosedQuestion,
  QuizQuestion,
  ResearchOutlineItem,
  StartTurnCommand,
  StreamEvent,
} from './types';
import { useMounts, type Mounts } from './useMounts';

/** It holds for as long as the screen: key the screen by `sessionId`. */
export interface ConversationParams extends Opening {
  /** Asked by itself where guided learning has not begun yet. */
  firstWords?: string;
  /** What each question carries beside itself, such as knowledge bases, by what the tutor shall do with it. */
  turnFields?: (capability: string) => Partial<StartTurnCommand>;
  /** Has the questions to come carry this public knowledge base, since the person has agreed to it. */
  selectKnowledgeBase?: (ref: string) => void;
  /** Hears what the tools of this conversation's own turns return, such as where the reader shall go. */
  onToolResult?: (event: StreamEvent) => void;
}

export interface Conversation extends Mounts {
  /** `null` until the server has named a new conversation. */
  sessionId: string | null;
  title: string;
  /** The branch that is shown. A row that did not change is the same object. */
  rows: ChatMessageView[];

  isLoading: boolean;
  /** Why the history could not be read. Rows that were there stay. */
  loadError: unknown;
  reload(): void;
  /** False while the history loads or an answer is on its way: then nothing can be sent, edited or regenerated. */
  canSend: boolean;

  /** False while the tutor can't be reached. */
  isConnected: boolean;
  isAnswering: boolean;
  /** Whether the answer on its way belongs to the branch that is shown. */
  isAnswerShown: boolean;
  /** Follow it by `useLiveAnswer`, in the one component that shows it. */
  live: Store<Turn | null>;
  /** The tutor's questions that the running turn waits for, or had answered. */
  askUser?: AskUserCard;
  /** A reply to them is on its way, maybe since before the screen was left. */
  isReplying: boolean;
  /** Rises when a reply failed, so that the questions can be answered again. */
  replyFailures: number;
  /** The question of guided learning that is open. */
  masteryQuestion?: PosedQuestion;

  capability: string;
  setCapability(capability: string): void;
  masteryPathId: string;
  masteryMode?: MasterySessionMode;
  setMode(mode: MasterySessionMode): void;

  /** Each of these gives false where it could not be sent now: keep what was typed. */
  send(question: commands.Question): boolean;
  edit(messageId: number, text: string): boolean;
  regenerate(): boolean;
  /** Asks again what failed. */
  retry(): boolean;
  confirmOutline(outline: ResearchOutlineItem[]): boolean;
  answerMastery(questionId: string, text: string): boolean;
  skipMastery(questionId: string): boolean;

  stop(): void;
  /** `messageId` names the row whose card was answered, where it is not the live one. */
  replyToQuestion(reply: AskUserReply, messageId?: number): void;
  /** Removes an answer together with its question. Rejects with the reason, and then nothing is removed. */
  remove(messageId: number): Promise<void>;
  /** Shows the next branch (1) or the one before (-1) at this message. */
  showBranch(messageId: number, step: 1 | -1): void;
}

export function useConversation(params: ConversationParams): Conversation {
  const { t, language } = useTranslation();
  const chat = useChat();
  if (!chat) throw new Error('A conversation needs the ChatProvider above it');
  const [runner] = useState(() => runnerFor(chat, params));
  useEffect(() => runner.open(), [runner]);
  useEffect(() => runner.hearResults(params.onToolResult), [runner, params.onToolResult]);

  const isConnected = chat.isConnected.useValue();
  const state = runner.shown.useValue();
  const { messages, branches, hidden, isLoaded, loadError, isAnswering, answeredId, results, givenAnswers } =
    state;
  const path = buildVisiblePath(messages, branches);
  const visible = path.messages.filter(({ id }) => !hidden.includes(id));
  const isLearning = state.capability === 'mastery_path' && state.masteryPathId !== '';
  const learned = isLearning ? [...visible.flatMap(({ events }) => events), ...results] : [];

  const { change } = runner;
  const at = (capability = state.capability): commands.Circumstances => ({
    now: Date.now(),
    language,
    fields: params.turnFields?.(capability),
  });
  const set = (changes: Partial<ConversationState>) => void change((before) => ({ ...before, ...changes }));
  const send = (question: commands.Question) => change((before) => commands.ask(before, question, at()));

  const mounts = useMounts(runner, state, t, params.selectKnowledgeBase);
  const isBlank = isLearning && isLoaded && messages.length === 0 && !isAnswering;
  useFirstWords(isBlank ? params.firstWords : '', send);

  return {
    sessionId: state.sessionId,
    title: state.title,
    rows: buildDisplayMessages(visible, path.siblingsByMessageId),
    isLoading: !isLoaded && loadError === undefined,
    loadError,
    reload: runner.reload,
    canSend: isLoaded && !isAnswering,
    isConnected,
    isAnswering,
    isAnswerShown: answeredId === null || path.messages.some(({ id }) => id === answeredId),
    live: runner.live,
    askUser: state.askUser,
    isReplying: state.isReplying,
    replyFailures: state.replyFailures,
    masteryQuestion: openMasteryQuestion(learned, givenAnswers),

    capability: state.capability,
    setCapability: (capability) => set({ capability }),
    masteryPathId: state.masteryPathId,
    masteryMode: state.masteryMode,
    setMode: (masteryMode) => set({ masteryMode }),

    send,
    edit: (id, text) => change((before) => commands.edit(before, id, text, at())),
    regenerate: () => change((before) => commands.regenerate(before, Date.now())),
    retry: () => change((before) => commands.retry(before, Date.now())),
    confirmOutline: (outline) => change((before) => commands.research(before, outline, at('keen_research'))),
    answerMastery: (id, text) => change((before) => commands.answerMastery(before, id, text, at())),
    skipMastery: (id) => change((before) => commands.answerMastery(before, id, null, at())),

    stop: () => void change(commands.stop),
    replyToQuestion(reply, messageId) {
      const how = { messageId, commandId: newCommandId(), now: Date.now() };
      change((before) => commands.submitReply(before, reply, how));
    },
    remove: (id) => runner.remove(id),
    showBranch: (id, step) => void change((before) => commands.showBranch(before, id, step)),

    ...mounts,
  };
}

function useFirstWords(text = '', send: Conversation['send']) {
  const hasBegun = useRef(false);
  const begin = useEffectEvent(() => {
    if (!hasBegun.current) hasBegun.current = send({ text });
  });
  useEffect(() => {
    if (text) begin();
  }, [text]);
}

/** The answer on its way with the time it has taken, such as "42s", or `null` where none is. */
export function useLiveAnswer(live: Conversation['live']): LiveAnswer | null {
  const turn = live.useValue();
  const [now, setNow] = useState(Date.now);
  const isRunning = turn !== null;
  useEffect(() => {
    if (!isRunning) return;
    const clock = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(clock);
  }, [isRunning]);

  if (!turn) return null;
  const { speech, events, status, quiz, heardAt, isSent } = turn;
  return {
    text: stripLeakedHandoffJson(speech.text),
    events,
    isWaiting: !isSent,
    status,
    quiz,
    elapsed: elapsedLabel(turn, Math.max(now, heardAt)),
  };
}

export interface LiveAnswer {
  text: string;
  events: readonly StreamEvent[];
  /** The question has not gone out yet. */
  isWaiting: boolean;
  /** The text for it is `chat.status_` and this. */
  status: AssistantStatus;
  quiz?: QuizQuestion[];
  elapsed: string;
}
