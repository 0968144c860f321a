import {
  extractAskUserPayload,
  normalizeMessageContent,
  recomputeAnswerContent,
  spokenText,
  toMessageAttachment,
  toStreamEvent,
  type AskUserCard,
  type ChatMessageView,
  type MessageAttachment,
} from '@/lib/chat';
import { list, number, text, type Json } from '@/lib/http';

/** One row of a conversation with an agent. Its `id` is known only here: questions and fresh answers have no other. */
export interface BotMessage extends ChatMessageView {
  /** The server's name for an answer that it has saved. */
  savedId?: string | number;
  /** A question that was asked here, as long as nothing tells that the server has it. */
  isUnheard?: boolean;
  /** A question whose answer the person has stopped. The agent may not have heard of it. */
  isStopped?: boolean;
  /** The beginning of an answer that the server may still go on with. */
  isPart?: boolean;
  /** What the agent wants to know, as long as nobody has told it. */
  asks?: AskUserCard;
}

let lastId = 0;

export const newMessage = (
  role: BotMessage['role'],
  content: string,
  more: Partial<BotMessage> = {},
): BotMessage => ({
  id: (lastId += 1),
  role,
  content,
  created_at: 0,
  attachments: [],
  capability: '',
  events: [],
  outlineTopic: '',
  canEdit: false,
  ...more,
});

/** The server has this question. */
export const heard = (message: BotMessage): BotMessage =>
  message.isUnheard ? { ...message, isUnheard: undefined } : message;

/** An answer, with the questions that it ends with or had answered. */
export function newAnswer(
  words: string,
  ask: AskUserCard | undefined,
  more: Partial<BotMessage>,
): BotMessage {
  if (!ask) return newMessage('assistant', words, more);
  if (ask.resolved) return newMessage('assistant', words, { askUserCard: ask, ...more });
  const { intro, questions } = ask.payload;
  const asked = [intro, ...questions.map(({ prompt }) => prompt)].filter(Boolean).join('\n\n');
  return newMessage('assistant', words.trim() ? words : asked, { asks: ask, ...more });
}

/** The rows of the saved conversation. Notes that the server keeps beside it have none. */
export function mapHistoryToMessages(items: readonly Json[]): BotMessage[] {
  return items.flatMap((item) => {
    const content = normalizeMessageContent(item.content);
    if (item.role === 'user') {
      if (content.trimStart().startsWith('[Quiz Performance]')) return [];
      return newMessage('user', content, { attachments: [...voiceOf(item), ...filesOf(item)] });
    }
    const isShown = item.role === 'assistant' && (!item.type || shownTypes.includes(item.type));
    return isShown ? toAnswers(item, content) : [];
  });
}

const shownTypes: readonly unknown[] = ['content', 'proactive'];

/** One, or none where nothing was said or asked. */
function toAnswers(item: Json, content: string): BotMessage[] {
  const events = list(item.events).map(toStreamEvent);
  const ask = extractAskUserPayload(events);
  const words = (ask && recomputeAnswerContent(events).trim()) || content;
  const savedId = typeof item.id === 'number' ? item.id : text(item.id) || undefined;
  const isSaved = savedId !== undefined;
  const answer = newAnswer(spokenText(words), ask, { savedId });
  if (answer.content.trim()) return [{ ...answer, actions: { copy: true, regen: isSaved, del: isSaved } }];
  return ask ? [answer] : [];
}

function voiceOf({ audio_url, audio_duration_ms }: Json): MessageAttachment[] {
  const url = text(audio_url);
  return url ? [newVoice(url, number(audio_duration_ms))] : [];
}

/** Until the server has a clip, its address is "pending". */
const newVoice = (url: string, duration_ms: number): MessageAttachment => ({
  type: 'voice',
  filename: '',
  mime_type: '',
  url: url === 'pending' ? '' : url,
  duration_ms,
});

/** None of them is a voice clip: those have a place of their own. */
const filesOf = ({ attachments }: Json): MessageAttachment[] =>
  list(attachments)
    .map(toMessageAttachment)
    .map((file) => (file.type === 'voice' ? { ...file, type: 'file' } : file));

/** Gives the oldest question whose clip was still on its way its sound. */
export function withAudio(messages: readonly BotMessage[], url: string, duration: number): BotMessage[] {
  const isPending = (file: MessageAttachment) => file.type === 'voice' && !file.url;
  const at = messages.findIndex(({ attachments }) => attachments.some(isPending));
  return messages.map((message, index) => {
    if (index !== at) return message;
    const attachments = message.attachments.map((file) =>
      isPending(file) ? { ...file, url, duration_ms: duration || file.duration_ms } : file,
    );
    return { ...message, attachments };
  });
}

/**
 * What the server has saved, in place of what was shown so far. A row that did not change stays the same object. What
 * came since the last saved answer stays in its place, even if the server does not know it yet.
 */
export function mergeSaved(held: readonly BotMessage[], saved: readonly BotMessage[]): readonly BotMessage[] {
  if (saved.length === 0) return held;
  const lastSaved = held.findLastIndex(({ savedId }) => savedId !== undefined);
  const merged: BotMessage[] = [];
  let next = 0;
  let follows = false;
  for (const [index, message] of held.entries()) {
    const twin = findTwin(message, saved, next, follows);
    follows = twin >= 0;
    if (twin >= 0) {
      merged.push(...saved.slice(next, twin), refreshed(message, saved[twin]));
      next = twin + 1;
    } else if (index > lastSaved) merged.push(message);
  }
  merged.push(...saved.slice(next));
  // A failure that something came after is history.
  return merged.filter(({ failed }, index) => !failed || index === merged.length - 1);
}

/** Where the saved conversation has this message, from a place on; -1 where it lacks it. */
function findTwin(message: BotMessage, saved: readonly BotMessage[], from: number, follows: boolean): number {
  const { role, savedId, failed } = message;
  if (role === 'system' || failed) return -1;
  const isTwin = (other: BotMessage | undefined) =>
    other?.role === role &&
    (savedId === undefined ? other.content.trim() === message.content.trim() : other.savedId === savedId);
  if (isTwin(saved[from])) return from;
  const found = saved.findIndex((other, index) => index > from && isTwin(other));
  // What the server keeps of an answer may differ from what was heard.
  const isAnswer = role === 'assistant' && savedId === undefined && follows;
  return found < 0 && isAnswer && saved[from]?.role === 'assistant' ? from : found;
}

function refreshed(held: BotMessage, saved: BotMessage | undefined): BotMessage {
  const isSame =
    !saved ||
    (held.savedId === saved.savedId &&
      held.content === saved.content &&
      held.attachments.length === saved.attachments.length &&
      held.attachments.every(({ url, base64 }, index) => base64 || url === saved.attachments[index]?.url));
  return isSame ? heard(held) : { ...saved, id: held.id };
}
