import { refresh } from '@/lib/session';
import { createStore } from '@/lib/store';

import { endsTurn } from './events';
import { UnifiedWSClient } from './socket';
import { TurnBook, type TurnStart } from './turnBook';
import type { ClientCommand, StreamEvent } from './types';

export interface ChatListener {
  /** `answers` is the command that the event is the first answer to. */
  onEvent(event: StreamEvent, answers?: TurnStart): void;
  /** It leaves only now, and has arrived by then even over a slow line. */
  onSent(command: TurnStart, arrivesBy: number): void;
  /** The connection broke before anything was heard of this command. */
  onLost(command: TurnStart): void;
  /** There is a connection again, and all that was missed meanwhile has been heard. */
  onCaughtUp(): void;
  /** The person has left. */
  onReset(): void;
}

export const newCommandId = (): string =>
  `mob-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;

/** The app's one connection to the tutor. It outlives the screens, as the turns do that they start. */
export class ChatConnection {
  readonly isConnected = createStore(false);
  private client: UnifiedWSClient | null = null;
  private book = new TurnBook();
  private readonly listeners = new Set<ChatListener>();
  private readonly cancelledTurns = new Set<string>();
  /** What the running turns have said, for the screen that comes back to one. */
  private readonly running = new Map<string, StreamEvent[]>();

  /** Opens the connection, unless it is open. Where that fails, it is tried again in the background. */
  async connect(): Promise<void> {
    if (this.client?.connected || this.client?.connecting) return;
    const isNew = !this.client;
    const client = (this.client ??= this.newClient());
    try {
      await (isNew ? client.connect() : client.forceReconnect());
    } catch {
      if (client === this.client) this.isConnected.set(false);
      throw new Error('websocket connect failed');
    }
  }

  get isOpen(): boolean {
    return this.client?.connected ?? false;
  }

  reconnect = (): Promise<void> => this.connect().catch(() => undefined);

  /** What can't leave now waits for the next connection, but for replies: by then their card may be answered. */
  sendMessage(command: ClientCommand): void {
    if (!this.client || (command.type === 'submit_user_reply' && !this.client.connected)) return;
    this.book.note(command);
    this.client.send(command);
  }

  /** Hears a turn that runs already, also what it has said before. It may answer the first question of its conversation. */
  follow(turn_id: string, isFirst: boolean): void {
    const after_seq = Math.max(0, ...this.eventsSoFar(turn_id).map(({ seq = 0 }) => seq));
    this.book.join(turn_id, isFirst);
    this.client?.send({ type: 'subscribe_turn', turn_id, after_seq });
  }

  /** Stops a turn, also one of which nothing was heard yet. None of its events is told any more. */
  cancelTurn(turn: string | TurnStart): void {
    if (typeof turn !== 'string') {
      this.client?.withdraw(turn);
      return this.book.giveUp(turn);
    }
    this.cancelledTurns.add(turn);
    this.running.delete(turn);
    this.sendMessage({ type: 'cancel_turn', turn_id: turn, command_id: newCommandId() });
  }

  isTurnCancelled = (turnId: string): boolean => this.cancelledTurns.has(turnId);

  resumeActiveTurn = (turnId?: string): boolean => this.client?.resumeActiveTurn(turnId) ?? false;

  hasBegun = (sessionId: string): boolean => this.book.hasBegun(sessionId);

  eventsSoFar = (turnId: string): readonly StreamEvent[] => this.running.get(turnId) ?? [];

  addListener(listener: ChatListener): () => void {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  }

  /** Forgets the person: nothing of theirs is told or sent any more. */
  resetChat(): void {
    this.client?.disconnect();
    this.client = null;
    this.isConnected.set(false);
    this.book = new TurnBook();
    this.tell((listener) => listener.onReset());
    this.listeners.clear();
    this.cancelledTurns.clear();
    this.running.clear();
  }

  private newClient(): UnifiedWSClient {
    return new UnifiedWSClient(
      (event) => this.receive(event),
      () => this.isConnected.set(false),
      () => {
        this.isConnected.set(true);
        for (const command of this.book.reopened()) this.tell((listener) => listener.onLost(command));
      },
      {
        onSent: (command, arrivesBy) => {
          if (this.book.markSent(command)) this.tell((listener) => listener.onSent(command, arrivesBy));
        },
        onCaughtUp: () => this.tell((listener) => listener.onCaughtUp()),
        // A server that refuses the person looks like a missing line.
        onUnreachable: () => void refresh(),
      },
    );
  }

  private tell(news: (listener: ChatListener) => void) {
    [...this.listeners].forEach(news);
  }

  private receive(event: StreamEvent) {
    const { turn_id } = event;
    // Also what is cancelled answers its question, or the next answer would be taken for it.
    const asked = this.book.match(event);
    if (turn_id && this.cancelledTurns.has(turn_id)) return;
    if (turn_id && asked?.isUnwanted) this.cancelTurn(turn_id);
    else if (turn_id) this.keep(turn_id, event);
    this.tell((listener) => listener.onEvent(event, asked?.command));
  }

  private keep(turnId: string, event: StreamEvent) {
    const events = this.running.get(turnId) ?? [];
    if (endsTurn(event)) this.running.delete(turnId);
    else this.running.set(turnId, events);
    events.push(event);
  }
}
