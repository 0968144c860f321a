import type { Json } from '@/lib/http';

/**
 * One thing that the server tells about a turn, or about a command. Absent texts are empty, and `metadata` is
 * always there, so that readers need no guards.
 */
export interface StreamEvent {
  type: string;
  content: string;
  metadata: Json;
  turn_id?: string;
  /** Rises within a turn. */
  seq?: number;
  session_id?: string;
  /** Unix seconds. */
  timestamp?: number;
  stage?: string;
  /** Only on refusals and acknowledgements of commands. */
  error_code?: string;
  message?: string;
  command_type?: string;
  command_id?: string;
  accepted?: boolean;
}

export type MasterySessionMode = 'outline' | 'study' | 'review';
export type PhotoMode = 'solve' | 'grade';

export interface AttachmentUpload {
  type: 'image' | 'file';
  filename: string;
  mime_type: string;
  base64: string;
}

export interface StartTurnCommand {
  type: 'start_turn';
  content: string;
  /** Empty for free chat. */
  capability: string;
  /** `null` begins a new conversation. */
  session_id: string | null;
  /** The saved message that the question follows; questions under one message are branches. */
  parent_message_id?: number | null;

  // What the tutor shall draw on.
  knowledge_bases?: string[];
  skills?: string[];
  memory_references?: string[];
  history_references?: string[];
  book_references?: { book_id: string; page_ids: string[] }[];
  notebook_references?: { notebook_id: string; record_ids: string[] }[];
  question_notebook_references?: string[];
  llm_selection?: Json;

  attachments?: AttachmentUpload[];
  language: string;
  /** The settings of a quiz or of a research report. */
  config?: Json;
  workspace_mode?: string;
  reading_workspace_id?: string;
  reading_material_id?: string;
  reading_material_revision?: number;
  reading_viewport?: { locator?: number; selection?: string };
  mastery_path_id?: string;
  mastery_session_mode?: MasterySessionMode;
  mastery_answer?: { question_id: string; text: string };
  mastery_skip?: { question_id: string };
  photo_mode?: PhotoMode;
  outline?: ResearchOutlineItem[];
  display_user_message?: boolean;
  persist_user_message?: boolean;
}

export type ClientCommand =
  | StartTurnCommand
  | { type: 'cancel_turn'; turn_id: string; command_id: string }
  | { type: 'resume_from'; turn_id: string; seq: number }
  | { type: 'subscribe_turn'; turn_id: string; after_seq: number }
  | SubmitUserReply
  | { type: 'regenerate'; session_id: string }
  | { type: 'ping' };

export interface SubmitUserReply {
  type: 'submit_user_reply';
  turn_id: string;
  command_id: string;
  text?: string;
  answers?: AskUserAnswer[];
}

/** The chosen child by parent, the root's under "null". */
export type BranchSelections = Readonly<Record<string, number>>;

interface ChatPreferences {
  /** The capability last used. */
  capability: string;
  selected_branches: BranchSelections;
  mastery_path_id: string;
  mastery_session_mode?: MasterySessionMode;
}

export interface ChatSession {
  session_id: string;
  title: string;
  capability: string;
  preferences: ChatPreferences;
  message_count: number;
  /** Unix seconds. */
  updated_at: number;
}

export interface ChatSessionDetail extends ChatSession {
  /** Every message of all branches. */
  messages: ChatMessage[];
  /** A turn that still runs on the server. */
  active_turn_id: string | null;
}

export interface ChatMessage {
  /** Above 0 once it is saved; a message that only the app has so far carries a negative id. */
  id: number;
  /** What it was before that, in this visit. */
  firstId?: number;
  session_id: string;
  role: 'user' | 'assistant' | 'system';
  content: string;
  /** The message that this one follows. Messages that follow the same one are branches. */
  parent_message_id: number | null;
  capability: string;
  events: StreamEvent[];
  attachments: MessageAttachment[];
  /** Unix seconds. */
  created_at: number;
  metadata: {
    /** On the app's own row that reports a turn that failed. */
    turn_failed?: boolean;
    /** On a question or an answer of which the server knows nothing: it was lost on the way. */
    unsaved?: boolean;
    /** On the app's own row that shows a refusal by the rules for content or for youth: its code. */
    compliance_error?: string;
  };
}

export interface MessageAttachment {
  type: 'image' | 'file' | 'document' | 'voice';
  filename: string;
  mime_type: string;
  /** Only on what the app has just sent. */
  base64?: string;
  url: string;
  size_bytes?: number;
  /** The tutor made it. */
  generated?: boolean;
  duration_ms?: number;
}

/** A file that waits in the input bar. */
export interface PendingAttachment {
  uri: string;
  name: string;
  mimeType: string;
  size: number;
  base64?: string;
}

/** One row of a transcript page, with all that its card needs. */
export interface ChatMessageView {
  id: number;
  firstId?: number;
  role: ChatMessage['role'];
  content: string;
  compliance?: string;
  /** The turn broke off: the row tells so and offers another try. */
  failed?: boolean;
  /** An answer that ends before its time: the row after it tells why. */
  isBrokenOff?: boolean;
  created_at: number;
  attachments: MessageAttachment[];
  capability: string;
  events: StreamEvent[];
  quizQuestions?: QuizQuestion[];
  quizAnswers?: QuizAnswer[];
  visualizeResult?: VisualizeResult;
  mathAnimatorResult?: MathAnimatorResult;
  outlinePreview?: ResearchOutlineItem[];
  outlineTopic: string;
  /** The outline was agreed to, and `content` is the report. */
  hasReport?: boolean;
  askUserCard?: AskUserCard;
  /** The place among the branches, from 1; only where there are several. */
  sibling?: { index: number; total: number };
  canEdit: boolean;
  actions?: { copy: boolean; del: boolean; regen: boolean };
}

/** An answer to one question of a quiz, as the conversation recorded it. */
export interface QuizAnswer {
  questionId: string;
  userAnswer: string;
  isCorrect: boolean;
  correctAnswer: string;
  explanation: string;
}

/** An answer as it goes to the server. */
export interface QuizResult {
  question_id: string;
  question: string;
  question_type: string;
  options?: Json;
  user_answer: string;
  correct_answer: string;
  explanation: string;
  is_correct: boolean;
}

export type QuizQuestionType = 'choice' | 'concept' | 'fill_in_blank' | 'short_answer' | 'written' | 'coding';

export interface QuizQuestion {
  question_id: string;
  /** Markdown with formulas, never empty. */
  question: string;
  question_type: QuizQuestionType;
  /** The texts by their keys, such as "A". */
  options?: Json;
  correct_answer: string;
  explanation: string;
  difficulty?: string;
  concentration?: string;
}

export interface ResultCode {
  language: string;
  content: string;
}

export type VisualizeResult =
  | {
      render_type: 'svg' | 'chartjs' | 'mermaid' | 'html';
      response: string;
      code: ResultCode;
      analysis: Json;
      review: Json;
    }
  | { render_type: 'manim_video' | 'manim_image'; manim: MathAnimatorResult };

export interface MathAnimatorResult {
  response: string;
  output_mode: 'image' | 'video';
  code: ResultCode;
  artifacts: { type: string; url: string; filename: string }[];
  timings: Json;
  render: Json;
  summary?: Json;
}

export interface ResearchOutlineItem {
  title: string;
  overview: string;
}

/** Questions that the tutor asks before it goes on. */
export interface AskUserPayload {
  intro?: string;
  /** At least one. */
  questions: AskUserQuestion[];
}

export interface AskUserQuestion {
  id: string;
  prompt: string;
  header?: string;
  multi_select: boolean;
  options: AskUserOption[];
  allow_free_text: boolean;
  placeholder?: string;
}

export type AskUserOption = string | { label: string; description?: string };

export interface AskUserAnswer {
  questionId: string;
  /** Empty where the question was skipped. */
  text: string;
}

export interface AskUserCard {
  payload: AskUserPayload;
  /** Missing until the questions are answered. */
  answers?: AskUserAnswer[];
  resolved: boolean;
}

export interface AskUserReply {
  /** All answers in one text. */
  text: string;
  answers?: AskUserAnswer[];
}

/** A question of guided learning. */
export interface PosedQuestion {
  questionId: string;
  /** Markdown with formulas. */
  prompt: string;
  questionType: string;
  objectiveName: string;
  difficulty: string;
  /** Counts from 1. */
  attempt: number;
  options: { label: string; body: string }[];
  allowFreeText: boolean;
}

export interface MasteryGrade {
  questionId: string;
  isCorrect: boolean;
  learnerAnswer: string;
  correctLabel: string;
  correctBody: string;
  explanation: string;
}
