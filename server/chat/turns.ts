import type { Frame } from './sessions';

export interface Follower {
  send(frame: object): void;
  /** Ends the connection without a word. */
  drop(): void;
}

export interface Reply {
  text: string;
  answers: { questionId: string; text: string }[];
}

/** Ends a script whose turn the person has stopped. */
export class Stopped extends Error {}

/** One run of the tutor. It keeps all that it told, so that any connection can hear it from any point on. */
export class Turn {
  readonly events: (Frame & { seq: number })[] = [];
  isRunning = true;
  isStopped = false;
  /** Set while the tutor waits for an answer to its own question. */
  onReply?: (reply: Reply) => void;
  private readonly followers = new Set<Follower>();

  constructor(
    readonly id: string,
    readonly sessionId: string,
  ) {}

  tell(frame: Frame) {
    if (this.isStopped) throw new Stopped();
    const event = {
      content: '',
      metadata: {},
      ...frame,
      turn_id: this.id,
      session_id: this.sessionId,
      seq: this.events.length + 1,
      timestamp: Date.now() / 1000,
    };
    this.events.push(event);
    this.followers.forEach((follower) => follower.send(event));
  }

  follow(follower: Follower, afterSeq = 0) {
    this.events.slice(afterSeq).forEach((event) => follower.send(event));
    this.followers.add(follower);
  }

  stop() {
    this.isStopped = true;
    this.isRunning = false;
  }

  leave(follower: Follower) {
    this.followers.delete(follower);
  }

  dropFollowers() {
    for (const follower of [...this.followers]) {
      this.followers.delete(follower);
      follower.drop();
    }
  }
}
