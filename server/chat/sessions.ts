import { randomBytes } from 'node:crypto';
import { z } from 'zod';

import type { World } from '../world';
import type { Turn } from './turns';

export interface ChatSession {
  session_id: string;
  /** The person it belongs to. */
  owner: number;
  title: string;
  capability: string;
  preferences: {
    capability: string;
    selected_branches: Record<string, number>;
    mastery_path_id?: string;
    mastery_session_mode?: string;
  };
  /** All branches, the oldest message first. */
  messages: ChatMessage[];
  updated_at: number;
}

export interface ChatMessage {
  id: number;
  session_id: string;
  role: 'user' | 'assistant';
  content: string;
  parent_message_id: number | null;
  capability: string;
  events: Frame[];
  attachments: Attachment[];
  created_at: number;
}

export interface Attachment {
  type: string;
  filename: string;
  mime_type: string;
  url: string;
  size_bytes: number;
  generated?: boolean;
}

/** What a turn tells. The turn adds its own id, the number, the session and the time. */
export interface Frame {
  type: string;
  content?: string;
  stage?: string;
  metadata?: Record<string, unknown> & {
    /** Those of the type "artifact" are files that the tutor made. */
    sources?: Attachment[];
  };
}

export interface Chats {
  sessions: ChatSession[];
  turns: Map<string, Turn>;
  /** What came with questions, by an id that nobody guesses. */
  files: Map<string, { owner: number; type: string; content: Buffer<ArrayBuffer> }>;
  /** Who has found earlier chats already. */
  welcomed: Set<number>;
  /** How long each few words of an answer take. Tests may want them at once. */
  paceMs: number;
  lastId: number;
}

export const newChats = (): Chats => ({
  sessions: [],
  turns: new Map(),
  files: new Map(),
  welcomed: new Set(),
  paceMs: 20,
  lastId: 0,
});

/** An id that nothing else in the chats of this world has. */
export const newId = (world: World): number => (world.chats.lastId += 1);

export function createSession(world: World, owner: number, more: Partial<ChatSession> = {}): ChatSession {
  const session: ChatSession = {
    session_id: `chat-${newId(world)}`,
    owner,
    title: '',
    capability: '',
    preferences: { capability: '', selected_branches: {} },
    messages: [],
    updated_at: Date.now() / 1000,
    ...more,
  };
  world.chats.sessions.push(session);
  return session;
}

export function addMessage(
  world: World,
  session: ChatSession,
  message: Pick<ChatMessage, 'role' | 'content'> & Partial<ChatMessage>,
): ChatMessage {
  const added: ChatMessage = {
    id: newId(world),
    session_id: session.session_id,
    capability: '',
    events: [],
    attachments: [],
    created_at: Date.now() / 1000,
    ...message,
    parent_message_id:
      message.parent_message_id === undefined ? (lastShown(session)?.id ?? null) : message.parent_message_id,
  };
  session.messages.push(added);
  session.updated_at = added.created_at;
  return added;
}

export const sentFiles = z.array(
  z.object({ type: z.string(), filename: z.string(), mime_type: z.string(), base64: z.string().min(1) }),
);

/** Files that come with a question stay, for whoever sent them. */
export const keepFiles = (world: World, owner: number, files: z.infer<typeof sentFiles>): Attachment[] =>
  files.map(({ type, filename, mime_type, base64 }) => {
    const id = randomBytes(12).toString('hex');
    const content = Buffer.from(base64, 'base64');
    world.chats.files.set(id, { owner, type: mime_type, content });
    const url = `/api/chat-files/${id}/${encodeURIComponent(filename)}`;
    return { type, filename, mime_type, url, size_bytes: content.length };
  });

export const runningTurn = (world: World, { session_id }: ChatSession): Turn | undefined =>
  [...world.chats.turns.values()].find(({ sessionId, isRunning }) => isRunning && sessionId === session_id);

/** The branch that the person sees: the chosen message at every fork, else the newest. */
function shownIn({ messages, preferences }: ChatSession): ChatMessage[] {
  const after = (parent: number | null) => {
    const siblings = messages.filter(({ parent_message_id }) => parent_message_id === parent);
    const chosen = preferences.selected_branches[String(parent)];
    return siblings.find(({ id }) => id === chosen) ?? siblings.at(-1);
  };

  const path: ChatMessage[] = [];
  for (let next = after(null); next; next = after(next.id)) path.push(next);
  return path;
}

export const lastShown = (session: ChatSession): ChatMessage | undefined => shownIn(session).at(-1);

/** What answers to quizzes are kept under, as messages of the person that nobody sees. */
export const quizRecord = '[Quiz Performance]';

export const lastQuestion = (session: ChatSession): ChatMessage | undefined =>
  shownIn(session).findLast(({ role, content }) => role === 'user' && !content.startsWith(quizRecord));

/** An earlier chat: a question and an answer in turn. Tests may ask for very long ones. */
export function makeChat(
  world: World,
  owner: number,
  title: string,
  texts: readonly string[],
  updated_at = Date.now() / 1000,
): ChatSession {
  const session = createSession(world, owner, { title });
  let parent_message_id: number | null = null;
  for (const [index, content] of texts.entries()) {
    const role = index % 2 ? 'assistant' : 'user';
    const created_at = updated_at - (texts.length - 1 - index) * 20;
    parent_message_id = addMessage(world, session, { role, content, parent_message_id, created_at }).id;
  }
  return session;
}
