import { ensureTokenLoaded, record, wsUrl } from '@/lib/http';

import { endsTurn, toStreamEvent } from './events';
import type { ClientCommand, StreamEvent } from './types';

const heartbeatMs = 30_000;
const silenceLimitMs = 45_000;
/** So long a socket may take to open. A very slow line needs more, which it gets after each failure. */
const openingLimitMs = (attempt: number) => 20_000 * Math.min(attempt + 1, 6);
/** In bytes a millisecond. Browsers tell what is still on its way, but phones don't, so it is reckoned by this. */
export const slowestLine = 50;
/** So long the app waits to have heard what it missed. */
const patienceMs = 3000;
const offlineAfterAttempts = 5;
const reconnectDelay = (attempt: number) => Math.min(200 * 2 ** Math.min(attempt, 6), 15_000);

/**
 * Holds at most one socket to the tutor and keeps it alive. What is sent while there is none waits for the next one,
 * and whatever was being answered goes on from where it was last heard.
 */
export class UnifiedWSClient {
  private ws: WebSocket | null = null;
  /** The connect that is under way; an older one that finds another here gives up. */
  private opening: object | null = null;
  private offlineNotified = false;
  private reconnectAttempt = 0;
  private reconnectTimer?: ReturnType<typeof setTimeout>;
  private heartbeatTimer?: ReturnType<typeof setInterval>;
  private lastReceivedAt = 0;
  private messageQueue: ClientCommand[] = [];
  private catchingUp?: ReturnType<typeof setTimeout>;
  /** How many commands went out over this socket, and how many of them have arrived for certain. */
  private sent = 0;
  private arrived = 0;
  /** How many had gone out before each ping that was not answered yet. */
  private pings: number[] = [];
  /** How long the commands on their way take, even over a slow line, in milliseconds. */
  private uploadMs = 0;
  /** Stops that may have been lost with their socket. They go out again over the next one. */
  private stops: { command: ClientCommand; position: number }[] = [];
  /** How far each turn was heard that has not ended; the last one stays in any case. */
  private readonly turns = new Map<string, number>();
  private activeTurnId = '';
  private activeTurnEnded = false;

  constructor(
    private readonly onEvent: (event: StreamEvent) => void,
    /** Called once when the server can't be reached for some time. */
    private readonly onClose?: () => void,
    private readonly onReconnected?: () => void,
    private readonly more: {
      /** Called when a command leaves, also from the queue. Even over a slow line it arrives by then. */
      onSent?: (command: ClientCommand, arrivesBy: number) => void;
      /** Called once all was heard that came while there was no socket. */
      onCaughtUp?: () => void;
      /** Called at each failure from the one on that `onClose` tells of. */
      onUnreachable?: () => void;
    } = {},
  ) {}

  get connected(): boolean {
    return this.ws?.readyState === 1;
  }

  get connecting(): boolean {
    return this.opening !== null;
  }

  /** Done when the socket is open. Where that fails, it is tried again until `disconnect`. */
  async connect(): Promise<void> {
    if (this.connected || this.connecting) return;
    const opening = {};
    this.opening = opening;
    try {
      await ensureTokenLoaded();
      if (this.opening !== opening) throw new Error('websocket closed before it opened');
      await this.open(new WebSocket(wsUrl('/ws')));
    } catch (error) {
      if (this.opening === opening) this.attemptReconnect();
      throw error;
    } finally {
      if (this.opening === opening) this.opening = null;
    }
  }

  send(command: ClientCommand): void {
    if (command.type === 'cancel_turn') this.turns.delete(command.turn_id);
    if (command.type === 'subscribe_turn' && !this.turns.has(command.turn_id)) {
      this.turns.set(command.turn_id, command.after_seq);
    }
    if (!this.connected || !this.sendRaw(command)) this.messageQueue.push(command);
  }

  /** Takes back what still waits for a socket. */
  withdraw(command: ClientCommand): void {
    this.messageQueue = this.messageQueue.filter((waiting) => waiting !== command);
  }

  /** Asks for what this turn has said since it was last heard. False where nobody can be asked now. */
  resumeActiveTurn(turnId = this.activeTurnId): boolean {
    const seq = this.turns.get(turnId);
    return this.connected && seq !== undefined && this.resume(turnId, seq);
  }

  disconnect(): void {
    this.turns.clear();
    this.activeTurnId = '';
    this.stops = [];
    this.drop();
  }

  async forceReconnect(): Promise<void> {
    this.drop();
    await this.connect();
  }

  /** Leaves the socket, and whatever was on the way to one. */
  private drop() {
    this.reconnectAttempt = 0;
    clearTimeout(this.reconnectTimer);
    this.reconnectTimer = undefined;
    this.opening = null;
    this.close();
  }

  /** A socket whose other end is gone may take a minute to close, so nobody waits for it. */
  private close() {
    clearInterval(this.heartbeatTimer);
    this.stopCatchingUp();
    const { ws } = this;
    this.ws = null;
    ws?.close();
  }

  private lose() {
    this.close();
    this.attemptReconnect();
  }

  private open(ws: WebSocket): Promise<void> {
    this.ws = ws;
    const isCurrent = () => this.ws === ws;
    return new Promise((resolve, reject) => {
      const end = () => {
        clearTimeout(limit);
        reject(new Error('websocket closed before it opened'));
        if (isCurrent()) this.lose();
      };
      const limit = setTimeout(end, openingLimitMs(this.reconnectAttempt));
      ws.onopen = () => {
        clearTimeout(limit);
        // Phones can't close a socket before it is open.
        if (!isCurrent()) return ws.close();
        this.opening = null;
        this.welcome();
        resolve();
      };
      ws.onerror = () => reject(new Error('websocket connection failed'));
      ws.onclose = end;
      ws.onmessage = ({ data }) => isCurrent() && this.receive(String(data));
    });
  }

  private welcome() {
    this.reconnectAttempt = 0;
    this.offlineNotified = false;
    this.lastReceivedAt = Date.now();
    this.heartbeatTimer = setInterval(() => this.beat(), heartbeatMs);
    this.onReconnected?.();

    const queue = [...this.stops.map(({ command }) => command), ...this.messageQueue];
    this.messageQueue = [];
    this.stops = [];
    this.pings = [];
    this.sent = this.arrived = this.uploadMs = 0;
    const unsent = queue.findIndex((command) => !this.sendRaw(command));
    if (unsent >= 0) this.messageQueue = [...queue.slice(unsent), ...this.messageQueue];
    const resumed = unsent < 0 && [...this.turns].every(([turnId, seq]) => this.resume(turnId, seq));
    if (!resumed || !this.ping()) return this.lose();
    // The answer to the ping tells that everything before it was answered, too. It may never come.
    this.catchingUp = setTimeout(() => this.catchUp(), patienceMs);
  }

  private catchUp() {
    if (!this.catchingUp) return;
    this.stopCatchingUp();
    this.more.onCaughtUp?.();
  }

  private stopCatchingUp() {
    clearTimeout(this.catchingUp);
    this.catchingUp = undefined;
  }

  private beat() {
    if (Date.now() - this.lastReceivedAt > silenceLimitMs + this.uploadMs) this.lose();
    else this.ping();
  }

  private ping(): boolean {
    this.pings.push(this.sent);
    return this.write({ type: 'ping' }) > 0;
  }

  private hearPong() {
    this.arrived = this.pings.shift() ?? this.arrived;
    if (this.arrived === this.sent) this.uploadMs = 0;
    this.stops = this.stops.filter(({ position }) => position > this.arrived);
    this.catchUp();
  }

  private resume = (turn_id: string, seq: number) => this.write({ type: 'resume_from', turn_id, seq }) > 0;

  private sendRaw(command: ClientCommand): boolean {
    const size = this.write(command);
    if (!size) return false;
    this.sent += 1;
    this.uploadMs += size / slowestLine;
    if (command.type === 'cancel_turn') this.stops.push({ command, position: this.sent });
    this.more.onSent?.(command, Date.now() + this.uploadMs);
    return true;
  }

  /** Gives how long it was, or 0 where it could not leave. */
  private write(command: ClientCommand): number {
    try {
      const text = JSON.stringify({ ...command, protocol_version: '2.0' });
      this.ws?.send(text);
      return text.length;
    } catch {
      return 0;
    }
  }

  private receive(data: string) {
    this.lastReceivedAt = Date.now();
    try {
      const frame = record(JSON.parse(data));
      if (frame.type === 'pong') this.hearPong();
      if (frame.type === 'ping' || frame.type === 'pong') return;
      const event = toStreamEvent(frame);
      this.follow(event);
      this.onEvent(event);
    } catch (error) {
      console.warn('Unparseable WS message:', data, error);
    }
  }

  private follow(event: StreamEvent) {
    const { turn_id, seq = 0 } = event;
    if (!turn_id) return;
    if (turn_id !== this.activeTurnId) {
      if (this.activeTurnEnded) this.turns.delete(this.activeTurnId);
      this.activeTurnId = turn_id;
      this.activeTurnEnded = false;
    }
    this.turns.set(turn_id, Math.max(this.turns.get(turn_id) ?? 0, seq));
    if (endsTurn(event)) this.activeTurnEnded = true;
  }

  private attemptReconnect() {
    if (this.reconnectTimer) return;
    if (!this.offlineNotified && this.reconnectAttempt >= offlineAfterAttempts) {
      this.offlineNotified = true;
      this.onClose?.();
    }
    if (this.offlineNotified) this.more.onUnreachable?.();
    this.reconnectTimer = setTimeout(() => {
      this.reconnectTimer = undefined;
      this.connect().catch(() => undefined);
    }, reconnectDelay(this.reconnectAttempt));
    this.reconnectAttempt += 1;
  }
}
