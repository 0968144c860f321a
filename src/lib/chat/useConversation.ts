import type { Store } from '@/lib/store';

import type {
  AskUserCard,
  AskUserReply,
  ChatMessageView,
  MasterySessionMode,
  PendingAttachment,
  PhotoMode,
  PosedQuestion,
  QuizQuestion,
  QuizResult,
  ResearchOutlineItem,
  StartTurnCommand,
  StreamEvent,
  TurnReferences,
} from './types';

export interface ConversationParams {
  /** "new", or the id of a saved conversation. It holds for as long as the screen: key the screen by it. */
  sessionId: string;
  /** For a new conversation; a saved one knows its own. */
  capability?: string;
  masteryPathId?: string;
  masteryMode?: MasterySessionMode;
  /** What every question carries beside itself, such as what is open in the reader. Asked when it is sent. */
  turnFields?: () => Partial<StartTurnCommand>;
  /** Hears what the tools of this conversation's own turns return, such as where the reader shall go. */
  onToolResult?: (event: StreamEvent) => void;
}

/** What goes to the tutor. Only the text or an attachment is needed. */
export interface Question {
  text: string;
  attachments?: PendingAttachment[];
  references?: TurnReferences;
  /** The settings of a quiz or of a research report. */
  config?: StartTurnCommand['config'];
  photoMode?: PhotoMode;
}

export type AssistantStatus =
  'thinking' | 'answer' | 'explore' | 'quiz' | 'tool' | 'reflect' | 'plan' | 'draft';

/** The answer on its way. Follow it by `useLiveAnswer`, in the one component that shows it. */
export interface LiveAnswer {
  text: string;
  events: readonly StreamEvent[];
  /** The text for it is `chat.status_` and this. */
  status: AssistantStatus;
  quiz?: QuizQuestion[];
}

/** Public knowledge bases that the person must agree to add before the tutor can use them. */
export interface MountRequest {
  names: string[];
  creator: string;
  isBusy: boolean;
  error?: string;
}

export interface Conversation {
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

  isAnswering: boolean;
  live: Store<LiveAnswer | null>;
  /** The tutor's questions that the running turn waits for, or had answered. */
  askUser?: AskUserCard;
  /** Rises when a reply failed: key the card by it, so that it can be answered again. */
  replyFailures: number;
  /** The question of guided learning that is open. */
  masteryQuestion?: PosedQuestion;

  capability: string;
  setCapability(capability: string): void;
  masteryPathId: string;
  masteryMode?: MasterySessionMode;
  setMode(mode: MasterySessionMode): void;

  /** Each of these gives false where it could not be sent now: keep what was typed. */
  send(question: Question): boolean;
  edit(messageId: number, text: string): boolean;
  regenerate(): boolean;
  /** Asks again what failed. */
  retry(): boolean;
  confirmOutline(outline: ResearchOutlineItem[], config?: StartTurnCommand['config']): boolean;
  answerMastery(questionId: string, text: string): boolean;
  skipMastery(questionId: string): boolean;

  stop(): void;
  /** `messageId` names the row whose card was answered, where it is not the live one. */
  replyToQuestion(reply: AskUserReply, messageId?: number): void;
  /** Removes an answer together with its question. Rejects with the reason, and then nothing is removed. */
  remove(messageId: number): Promise<void>;
  /** Shows the next branch (1) or the one before (-1) at this message. */
  showBranch(messageId: number, step: 1 | -1): void;
  /** Rejects where the server did not take them. The live answer's quiz has the message id -1. */
  recordQuizAnswers(messageId: number, answers: QuizResult[]): Promise<void>;

  /** Set while knowledge bases wait for the person's word. */
  mountRequest: MountRequest | null;
  confirmMount(): void;
  declineMount(): void;
  /** Adds a public knowledge base to this conversation, asking first where it must, and then calls `select`. */
  mountForPicker(base: { id: string; name: string }, select: () => void): void;
}

export function useConversation(params: ConversationParams): Conversation {
  throw new Error(`The conversation ${params.sessionId} can't be opened yet`);
}

/** The answer on its way with the time it has taken, such as "42s", or `null` where none is. */
export function useLiveAnswer(_live: Conversation['live']): (LiveAnswer & { elapsed: string }) | null {
  return null;
}
