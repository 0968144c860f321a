import { ensureTokenLoaded, parseJson, record, segment, wsUrl, type Json } from '@/lib/http';

interface SocketEvents {
  /** The agent listens, and tells what it is doing. Called once for each line. */
  onAttached(): void;
  onFrame(frame: Json): void;
  /** The line is gone. `failures` counts the closes since the agent was last there. */
  onClosed(failures: number): void;
}

/** So long a line may take until the agent listens. */
const patienceMs = 20_000;
const retryDelay = (failures: number) => Math.min(1000 * 2 ** Math.min(failures, 4), 15_000);

/** The line to one agent. It comes back by itself until it is closed. */
export class BotSocket {
  private ws: WebSocket | null = null;
  private isAttached = false;
  private failures = 0;
  /** When the next try begins, or this one has failed. */
  private timer?: ReturnType<typeof setTimeout>;
  /** The connect that waits for the session's token. */
  private opening: object | null = null;

  constructor(
    private readonly botId: string,
    private readonly events: SocketEvents,
  ) {}

  get isOpen(): boolean {
    return this.ws?.readyState === 1 && this.isAttached;
  }

  async connect(): Promise<void> {
    if (this.ws || this.opening) return;
    clearTimeout(this.timer);
    const opening = (this.opening = {});
    await ensureTokenLoaded();
    if (this.opening !== opening) return;
    this.opening = null;
    this.listen(new WebSocket(wsUrl(`/ws/partners/${segment(this.botId)}`)));
  }

  /** Whoever comes back to the app doesn't wait for the next try. */
  wake(): void {
    if (this.ws) return;
    this.failures = 0;
    void this.connect();
  }

  send(frame: object): boolean {
    if (!this.isOpen) return false;
    this.ws?.send(JSON.stringify(frame));
    return true;
  }

  /** Leaves a line on which nothing answers, and opens another. */
  reopen(): void {
    this.close();
    void this.connect();
  }

  close(): void {
    clearTimeout(this.timer);
    this.opening = null;
    const { ws } = this;
    this.ws = null;
    this.isAttached = false;
    ws?.close();
  }

  private listen(ws: WebSocket) {
    this.ws = ws;
    const isCurrent = () => this.ws === ws;
    this.timer = setTimeout(() => this.lose(), patienceMs);
    ws.onerror = () => console.warn('[agents] partner websocket error');
    ws.onclose = () => isCurrent() && this.lose();
    ws.onmessage = ({ data }) => isCurrent() && this.receive(data);
  }

  private lose() {
    this.close();
    this.events.onClosed((this.failures += 1));
    this.timer = setTimeout(() => void this.connect(), retryDelay(this.failures - 1));
  }

  private receive(data: unknown) {
    const frame = record(parseJson(String(data)));
    if (frame.type !== 'ready') return this.events.onFrame(frame);
    if (this.isAttached) return;
    clearTimeout(this.timer);
    this.isAttached = true;
    this.failures = 0;
    this.send({ action: 'attach' });
    this.events.onAttached();
  }
}
