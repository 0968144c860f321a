import type { ClientCommand, StreamEvent } from './types';

/** The commands that begin a turn. The server tells the turn's id only with its first event. */
export type TurnStart = Extract<ClientCommand, { type: 'start_turn' | 'regenerate' }>;

interface Asked {
  command: TurnStart;
  /** Empty until the server has named the conversation. */
  session: string;
  /** Still waits for a socket. */
  isQueued: boolean;
  /** Was stopped before its turn was known. */
  isUnwanted: boolean;
}

/**
 * Knows which command each turn answers, also when the screen that sent it is closed: the server answers in the order
 * in which it was asked, and two new conversations may wait for their names at once.
 */
export class TurnBook {
  private asked: Asked[] = [];
  private readonly sessions = new Set(['']);
  private readonly turns = new Set<string>();
  private readonly begun = new Set<string>();

  note(command: ClientCommand): void {
    if (command.type !== 'start_turn' && command.type !== 'regenerate') return;
    const session = command.session_id ?? '';
    this.asked.push({ command, session, isQueued: true, isUnwanted: false });
    this.sessions.add(session);
  }

  /** A turn that was begun elsewhere answers nothing that was asked here. */
  join(turnId: string, isFirst: boolean): void {
    // The first of its conversation may be one from here that has not heard its name yet.
    const isOurs = isFirst && this.asked.some(({ session, isQueued }) => !session && !isQueued);
    if (!isOurs) this.turns.add(turnId);
  }

  /** It has left. Gives whether it begins a turn. */
  markSent(command: ClientCommand): command is TurnStart {
    const asked = this.asked.find((one) => one.command === command);
    if (asked) asked.isQueued = false;
    return asked !== undefined;
  }

  /** What still waits is forgotten. The turn of what has left shall be cancelled as soon as it is known. */
  giveUp(command: TurnStart): void {
    this.asked = this.asked.filter((asked) => asked.command !== command || !asked.isQueued);
    for (const asked of this.asked) asked.isUnwanted ||= asked.command === command;
  }

  /** What was asked over a socket that is gone gets no answer on the next one. */
  reopened(): TurnStart[] {
    const lost = this.asked.filter(({ isQueued }) => !isQueued);
    this.asked = this.asked.filter(({ isQueued }) => isQueued);
    return lost.map(({ command }) => command);
  }

  /** Whether a question from here was heard to have begun this conversation. */
  hasBegun = (sessionId: string): boolean => this.begun.has(sessionId);

  /** What this event is the first answer to, if it is one. */
  match({ type, turn_id = '', session_id = '', error_code }: StreamEvent): Asked | undefined {
    // That refuses a reply to a card.
    if (error_code === 'invalid_command') return undefined;
    const isNew = !this.sessions.has(session_id);
    this.sessions.add(session_id);
    if (this.turns.has(turn_id)) return undefined;

    if (isNew) {
      const unnamed = this.asked.find(({ session }) => !session);
      if (unnamed) {
        unnamed.session = session_id;
        this.begun.add(session_id);
      }
    }
    const isRefusal = type === 'protocol_error';
    // A turn outside of conversations answers what was asked outside of them.
    const answered = this.asked.find(({ session, isQueued }) =>
      session_id ? session === session_id : isRefusal || (turn_id !== '' && !session && !isQueued),
    );
    const isTurnKnown = turn_id !== '' && (session_id !== '' || answered !== undefined);
    if (isTurnKnown) this.turns.add(turn_id);
    if (isTurnKnown || isRefusal) this.asked = this.asked.filter((asked) => asked !== answered);
    return answered;
  }
}
