import type { lessonOf } from '../learning';
import type { placesIn } from '../reading';
import type { TextPair } from '../requests';
import type { Frame } from './sessions';
import type { Reply } from './turns';

export interface Question {
  content: string;
  capability: string;
  /** The settings of a quiz or of a research report. */
  config: Record<string, unknown>;
  /** The whole command, for what only one kind of answer needs. */
  command: Record<string, unknown>;
  hasImage: boolean;
}

/** What a script can do while it plays. Each step ends the script where the person has stopped the answer. */
export interface Tutor {
  question: Question;
  /** The text in the language of the person. */
  inLanguage(pair: TextPair): string;
  tell(frame: Frame): void;
  /** Says it as models do, a few words at a time. */
  say(text: TextPair): Promise<void>;
  pause(ms: number): Promise<void>;
  /** Puts a questionnaire to the person and waits for the reply. */
  ask(questionnaire: Record<string, unknown>): Promise<Reply>;
  /** The knowledge point that a guided chat is about; none where its path has no outline. */
  lesson(): ReturnType<typeof lessonOf>;
  /** Passages of the material that the person reads; none where they don't read. */
  places(): ReturnType<typeof placesIn>;
  /** Cuts every connection that listens. The answer goes on. */
  dropConnections(): void;
}

/** Ends the answer with an error, which is told to the person. */
export class TurnFailed extends Error {
  constructor(
    readonly text: TextPair,
    readonly code = '',
  ) {
    super(text[0]);
  }
}

/** One kind of answer. The first script that fits a question plays. */
export interface Script {
  fits(question: Question): boolean;
  /** Refuses the command, before there is a turn. */
  refusal?: { code: string; text: TextPair };
  /** What the answer is kept as, where the question did not say it. */
  capability?: string;
  play(tutor: Tutor): Promise<void>;
}

/** Fits questions that hold one of these words. */
export const asked =
  (...words: string[]) =>
  ({ content }: Question) =>
    words.some((word) => content.toLowerCase().includes(word));
