import {
  ask,
  expectJson,
  list,
  number,
  oneOf,
  record,
  requestJson,
  segment,
  send,
  text,
  thing,
  type Json,
} from '@/lib/http';

import { toStreamEvents } from './events';
import type {
  BranchSelections,
  ChatMessage,
  ChatSession,
  ChatSessionDetail,
  MasterySessionMode,
  MessageAttachment,
  QuizResult,
} from './types';

const path = '/api/sessions';
const sessionPath = (id: string) => `${path}/${segment(id)}`;

export async function listSessions(limit = 50, offset = 0): Promise<ChatSession[]> {
  const answer = record(await requestJson(path, { query: { limit, offset }, cache: 'no-store' }));
  return list(answer.sessions).map((session) => toSession(record(session)));
}

/** The conversations with the tutor. Those of guided learning belong to their learning paths. */
export async function listChatSessions(limit = 50, offset = 0): Promise<ChatSession[]> {
  return (await listSessions(limit, offset)).filter((session) => !isMasterySession(session));
}

export const isMasterySession = ({ capability, preferences }: ChatSession): boolean =>
  capability === 'mastery_path' || preferences.capability === 'mastery_path';

export async function getSession(id: string): Promise<ChatSessionDetail> {
  const session = thing(await requestJson(sessionPath(id), { cache: 'no-store' }), 'session_id');
  return {
    ...toSession(session),
    messages: list(session.messages).map(toMessage),
    active_turn_id: text(session.active_turn_id) || null,
  };
}

/**
 * The conversation that a question has begun without anybody here hearing of it. `age` tells how long ago it was asked,
 * in milliseconds: other conversations may have begun with the same words.
 */
export async function findNewSession(
  question: string,
  age: () => number,
  isOther: (sessionId: string) => boolean,
): Promise<ChatSessionDetail | undefined> {
  const { sessions, askedAt } = await ask(path, { query: { limit: 50, offset: 0 } }, async (response) => {
    // The device's own clock may be wrong.
    const now = Date.parse(response.headers.get('date') ?? '') || Date.now();
    const answer = record(await expectJson(response));
    return {
      sessions: list(answer.sessions).map((session) => toSession(record(session))),
      askedAt: (now - age()) / 1000,
    };
  });
  for (const { session_id, updated_at } of sessions) {
    if (updated_at < askedAt || isOther(session_id)) continue;
    const session = await getSession(session_id);
    const [first] = session.messages;
    const isMeant = first && first.created_at >= askedAt && first.content.trim() === question.trim();
    if (isMeant) return session;
  }
  return undefined;
}

export async function deleteSession(id: string): Promise<void> {
  await send(sessionPath(id), { method: 'DELETE' });
}

/** Removes an answer and its question. The server refuses it with a 409 while that answer is being written. */
export async function deleteMessage(sessionId: string, messageId: number): Promise<void> {
  await send(`${sessionPath(sessionId)}/messages/${segment(messageId)}`, { method: 'DELETE' });
}

/** `turnId` is the turn that asked the questions: their own ids are known only within it. */
export async function recordQuizResults(
  sessionId: string,
  answers: QuizResult[],
  turnId = '',
): Promise<void> {
  const body = { answers, turn_id: turnId };
  await send(`${sessionPath(sessionId)}/quiz-results`, { body });
}

export async function updateBranchSelection(
  sessionId: string,
  selected_branches: BranchSelections,
): Promise<void> {
  const body = { selected_branches };
  await send(`${sessionPath(sessionId)}/branch-selection`, { method: 'PUT', body });
}

function toSession(session: Json): ChatSession {
  const preferences = record(session.preferences);
  return {
    session_id: text(session.session_id),
    title: text(session.title),
    capability: text(session.capability),
    preferences: {
      capability: text(preferences.capability),
      selected_branches: toSelections(preferences.selected_branches),
      mastery_path_id: text(preferences.mastery_path_id).trim(),
      mastery_session_mode: modes.find((mode) => mode === preferences.mastery_session_mode),
    },
    message_count: number(session.message_count),
    updated_at: number(session.updated_at),
  };
}

const modes: readonly MasterySessionMode[] = ['outline', 'study', 'review'];

const toSelections = (value: unknown): BranchSelections =>
  Object.fromEntries(Object.entries(record(value)).map(([parent, child]) => [parent, number(child)]));

function toMessage(value: unknown): ChatMessage {
  const message = record(value);
  return {
    id: number(message.id),
    session_id: text(message.session_id),
    role: oneOf(message.role, ['user', 'assistant', 'system'], 'assistant'),
    content: normalizeMessageContent(message.content),
    parent_message_id: number(message.parent_message_id, null),
    capability: text(message.capability),
    events: toStreamEvents(message.events),
    attachments: list(message.attachments).map(toMessageAttachment),
    created_at: number(message.created_at),
    metadata: {},
  };
}

export function toMessageAttachment(value: unknown): MessageAttachment {
  const attachment = record(value);
  const mime_type = text(attachment.mime_type);
  const isClip = !attachment.type && mime_type.startsWith('audio/');
  const guessed = mime_type.startsWith('image/') ? 'image' : isClip ? 'voice' : 'file';
  return {
    type: oneOf(attachment.type, ['image', 'file', 'document', 'voice'], guessed),
    filename: text(attachment.filename),
    mime_type,
    url: text(attachment.url),
    size_bytes: number(attachment.size_bytes, undefined),
    generated: typeof attachment.generated === 'boolean' ? attachment.generated : undefined,
    duration_ms: number(attachment.duration_ms, undefined),
  };
}

/** Messages are kept as a text, as one record or as a list of parts. */
export function normalizeMessageContent(content: unknown): string {
  if (Array.isArray(content)) return content.map(partText).filter(Boolean).join(' ');
  if (typeof content === 'object' && content !== null) return wordsIn(record(content));
  return content === undefined || content === null ? '' : String(content);
}

function partText(part: unknown): string {
  if (typeof part !== 'object') return String(part ?? '');
  const { type } = record(part);
  return wordsIn(record(part)) || (type === 'image' || type === 'image_url' ? '[image]' : '');
}

const wordsIn = ({ text: own, content, message, alt }: Json): string =>
  [own, content, message, alt].find((words): words is string => typeof words === 'string' && words !== '') ??
  '';
