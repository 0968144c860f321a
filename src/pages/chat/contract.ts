import type { AskUserAnswer, ResearchOutlineItem } from '@/lib/chat';

/** What the app can do with the page of a conversation. */
export type ChatPage = {
  /**
   * Takes away `removed` rows at `index` and puts `rows` there. Every other row stays as it is, and so does what
   * the reader sees; the page goes to its end if they follow it, or if `toEnd` says so.
   */
  spliceRows(index: number, removed: number, rows: string[], toEnd: boolean): void;
  /** Shows the answer that is on its way: its first `keep` blocks stay, and `blocks` follow them. */
  updateStream(keep: number, blocks: string[]): void;
  /** Shows who answers, what they do and since when; also the first sign of an answer. */
  updateStreamStatus(status: string, elapsed: string): void;
  /** Shows a card below that answer, such as a quiz that is still being written. */
  updateStreamCard(card: string): void;
  /** Takes that answer away. Where it `hasEnded`, its row comes at the same moment, and screen readers say so. */
  clearStream(hasEnded: boolean): void;
  /** Marks the answer that is read aloud; `null` when none is. */
  ttsSetState(id: number | null): void;
  /** Confirms that an answer was copied. */
  qvMarkCopied(id: number, label: string): void;
  /** An answer to a quiz is on record, or it is not and can be checked again. */
  showQuizResult(turnId: string, questionId: string, isRecorded: boolean): void;
  /** Gives a question of a quiz its bookmark. */
  setBookmarkUI(turnId: string, questionId: string, bookmarked: boolean): void;
  /** Lets questions of the tutor's be answered again. */
  unlockReplies(): void;
};

/** What the page tells the app. `id` is the row's. */
export type ChatPageMessage =
  | { type: 'qv_speak'; id: number }
  | { type: 'qv_speak_stop' }
  | { type: 'qv_msg_action'; kind: 'copy' | 'regen' | 'delete' | 'edit' | 'retry'; id: number }
  | { type: 'qv_branch_nav'; id: number; step: 1 | -1 }
  | { type: 'qv_open_file'; url: string; filename: string }
  | { type: 'qv_image'; url: string }
  | { type: 'compliance_youth' }
  | { type: 'quiz_submit'; turnId: string; questionId: string; answer: string }
  /** `bookmarked` is how it stands before the tap. */
  | { type: 'quiz_bookmark'; turnId: string; questionId: string; bookmarked: boolean }
  | { type: 'research_confirm'; id: number; outline: ResearchOutlineItem[] }
  | { type: 'askuser_submit'; id: number; text: string; answers: AskUserAnswer[] }
  | { type: 'copy_code'; text: string }
  /** The reader comes close to the first row. */
  | { type: 'qv_older' };
