import { AppState } from 'react-native';

import { t } from '@/i18n';
import {
  slowestLine,
  toSentAttachment,
  unsent,
  type MessageAttachment,
  type PendingAttachment,
  type Turn,
} from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { RequestError } from '@/lib/http';
import { createStore } from '@/lib/store';

import { deleteBotMessage, getBotHistory } from './client';
import * as steps from './conversation';
import type { BotConversation } from './conversation';
import { keptConversations } from './kept';
import { mapHistoryToMessages } from './messages';
import { BotSocket } from './socket';

/** So long an agent may take to say that it has stopped. */
const stopMs = 5000;
/** So long nothing may be heard while an answer is due. */
const silenceMs = 60_000;
/** So many closes in a row, and the person hears of it. */
const blips = 3;
/** So many closes in a row mean that nobody waits for an answer any more. */
const patience = 6;

/** Runs the conversation with one agent for as long as its screen is open. */
export class BotChatRunner {
  /** The answer on its way. */
  readonly live = createStore<Turn | null>(null);
  /** All else: it does not change with every piece of an answer. */
  readonly shown;
  readonly isConnected = createStore(false);
  /** What the words that have not arrived are kept under. */
  readonly field: string;
  private state: BotConversation;
  private isOpen = false;
  private reads = 0;
  private stopping?: ReturnType<typeof setTimeout>;
  private silence?: ReturnType<typeof setTimeout>;
  private readonly kept = keptConversations();
  private readonly socket: BotSocket;

  constructor(private readonly botId: string) {
    this.field = `agent ${botId}`;
    this.state = steps.openConversation(this.kept.get(botId), Date.now());
    this.shown = createStore(this.state);
    this.socket = new BotSocket(botId, {
      onAttached: () => {
        this.isConnected.set(true);
        this.change(steps.attach);
        this.awaitFrame();
        void this.read();
      },
      onFrame: (frame) => {
        this.keepQuestion('');
        this.change((state) => steps.receive(state, frame, Date.now()));
        this.awaitFrame();
        if (frame.type === 'resuming') this.stopAgain();
      },
      onClosed: (failures) => {
        this.isConnected.set(false);
        if (failures === blips) {
          const loadError = new RequestError('The line to the agent fails', { status: 0 });
          // Why the conversation could not be read says more, such as that the agent was deleted.
          this.change((state) => ({ ...state, loadError: state.loadError ?? loadError }));
        }
        if (failures === patience && this.state.streaming) this.change(steps.giveUp);
      },
    });
  }

  /** Gives the way to close it. */
  open(): () => void {
    this.isOpen = true;
    // A question that does not show any more goes back into the field.
    if (this.state.messages.length === 0) unsent.leave(this.field);
    void this.read().then(() => {
      if (this.isOpen) void this.socket.connect();
    });
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') this.socket.wake();
    });
    return () => {
      this.isOpen = false;
      this.reads += 1;
      subscription.remove();
      [this.stopping, this.silence].forEach(clearTimeout);
      this.socket.close();
      this.isConnected.set(false);
    };
  }

  /** Until something is heard of it, the agent may not have it: then it outlives a closed app. */
  private keepQuestion = (text: string) => unsent.keep(this.field, { chat: this.field, text });

  /** The line has no sign of life of its own. Where it may be dead, a new one tells whether the agent still answers. */
  private awaitFrame(uploadMs = 0) {
    clearTimeout(this.silence);
    if (this.state.streaming) this.silence = setTimeout(() => this.reopen(), silenceMs + uploadMs);
  }

  private reopen() {
    this.isConnected.set(false);
    this.socket.reopen();
  }

  private change(step: (state: BotConversation) => BotConversation) {
    const before = this.state;
    const next = (this.state = step(before));
    if (!next.streaming) [this.stopping, this.silence].forEach(clearTimeout);
    const live = next.streaming ? next.live : null;
    if (live !== this.live.get()) this.live.set(live);
    if (watched.every((name) => next[name] === before[name])) return;
    this.shown.set(next);
    this.kept.set(this.botId, next);
  }

  /** Only the newest reading counts. */
  read = async (): Promise<void> => {
    const reading = (this.reads += 1);
    const isAttached = this.socket.isOpen;
    this.change((state) => ({ ...state, isReading: true }));
    try {
      const saved = mapHistoryToMessages(await getBotHistory(this.botId));
      if (reading !== this.reads) return;
      this.change((state) => steps.load(state, saved, isAttached));
      const { streaming, messages } = this.state;
      if (!streaming && !messages.at(-1)?.failed) this.keepQuestion('');
      this.stopAgain();
    } catch (error) {
      const loadError = error instanceof Error ? error : new Error(String(error));
      if (reading === this.reads) this.change((state) => ({ ...state, isReading: false, loadError }));
    }
  };

  /** For a person who doesn't want to wait for the next try. */
  reload = async (): Promise<void> => {
    this.socket.wake();
    await this.read();
  };

  /** Gives false where it can't go out now: keep what was typed. */
  send(content: string, files: readonly PendingAttachment[] = []): boolean {
    const { streaming } = this.state;
    const command = files.length === 0 && steps.parseClientCommand(content);
    if (command === '/stop') {
      this.stop();
      return true;
    }
    if (command && !streaming) {
      this.change((state) => steps.note(state, t('tutor.single_session')));
      return true;
    }
    if (streaming || !this.socket.isOpen) return false;
    const attachments = files.map(toSentAttachment);
    this.change((state) => steps.ask(state, content, attachments, Date.now()));
    return this.post(content, attachments);
  }

  private post(content: string, attachments: readonly MessageAttachment[]): boolean {
    this.keepQuestion(content);
    const size = attachments.reduce((sum, { base64 = '' }) => sum + base64.length, 0);
    this.awaitFrame(size / slowestLine);
    return this.socket.send(questionFrame(content, attachments));
  }

  stop(): void {
    this.change(steps.markStopped);
    const isTold = this.socket.send({ action: 'stop' });
    if (!isTold) return this.change((state) => steps.keepPart(state, { isPart: true }));
    clearTimeout(this.stopping);
    // A line on which nothing is heard is dead, or the agent had nothing to stop. A new one tells.
    if (!this.state.streaming) return;
    this.stopping = setTimeout(() => this.reopen(), stopMs);
  }

  /** A stop got lost with the line. Only now it shows that no other device has asked something else since. */
  private stopAgain() {
    if (steps.isStopLost(this.state)) this.stop();
  }

  /** Asks again what came to nothing, unless it was answered after all. */
  async retry(): Promise<void> {
    await this.read();
    const { loadError, isReading } = this.state;
    // Another reading began meanwhile, and tells more.
    if (isReading) return;
    if (loadError || !this.socket.isOpen) return dialog.alert(t('dom_core.auth.server_unreachable'));
    const next = steps.askAgain(this.state, Date.now());
    const question = next.messages.at(-1);
    if (next === this.state || !question) return;
    this.change(() => next);
    this.post(question.content, question.attachments);
  }

  /** Takes a question back with all that followed it, and gives its text. */
  takeBack(answerId: number): string {
    const [next, question] = steps.takeBack(this.state, answerId);
    this.change(() => next);
    return question;
  }

  /** Removes an answer with its question. Rejects with the reason, and then nothing is removed. */
  async remove(id: number): Promise<void> {
    const savedId = this.state.messages.find((message) => message.id === id)?.savedId;
    if (savedId === undefined) throw refusal(t('chat.delete_not_saved'));
    await deleteBotMessage(this.botId, savedId).catch((error: unknown) => {
      throw error instanceof RequestError && error.status === 0 ? error : refusal(t('chat.delete_failed'));
    });
    this.change((state) => steps.remove(state, id));
    // What is being read may still hold them.
    await this.read();
  }

  /** The person has no answer to the agent's questions. */
  dismissQuestions = () => this.change(steps.dismissQuestions);
}

const watched = ['messages', 'streaming', 'isLoaded', 'isReading', 'loadError'] as const;

const refusal = (reason: string) => new RequestError(reason, { status: 0, reason });

const questionFrame = (content: string, attachments: readonly MessageAttachment[]) => ({
  content,
  ...(attachments.length > 0 && {
    attachments: attachments
      .filter(({ base64 }) => base64)
      .map(({ type, filename, mime_type, base64 }) => ({ type, filename, mime_type, base64 })),
  }),
});
