import { t } from '@/i18n';

import { isQuizRecord } from './branches';
import {
  addFailure,
  addMessage,
  answerIn,
  choose,
  endTurn,
  followable,
  interrupted,
  lastMessage,
  loadAgain,
  look,
  refuseReply,
  takeBackAnswer,
  visiblePath,
  withoutFailures,
  withTask,
  type ConversationState,
} from './conversation';
import { newTurn } from './turn';
import type { TurnStart } from './turnBook';
import type {
  AskUserReply,
  AttachmentUpload,
  ChatMessage,
  MessageAttachment,
  PendingAttachment,
  PhotoMode,
  ResearchOutlineItem,
  StartTurnCommand,
  SubmitUserReply,
} from './types';
import { mostSends, replyWaitMs } from './watch';

/** What goes to the tutor. Only the text or an attachment is needed. */
export interface Question {
  text: string;
  attachments?: PendingAttachment[];
  /** What to do with a photo. */
  photoMode?: PhotoMode;
}

/** The moment in which something is asked, and what each question carries beside itself. */
export interface Circumstances {
  now: number;
  language: string;
  fields?: Partial<StartTurnCommand>;
}

/** One question at a time, and none before the history that it would follow. */
const canAsk = ({ isLoaded, turn }: ConversationState): boolean => isLoaded && turn === null;

export function ask(state: ConversationState, question: Question, at: Circumstances): ConversationState {
  return canAsk(state) ? askUnder(state, question, at, lastMessage(state)?.id ?? null) : state;
}

/** Answers a question of guided learning, or skips it where there is no answer. */
export function answerMastery(
  state: ConversationState,
  questionId: string,
  answer: string | null,
  at: Circumstances,
): ConversationState {
  const question_id = questionId;
  const given =
    answer === null ? { mastery_skip: { question_id } } : { mastery_answer: { question_id, text: answer } };
  const text = answer ?? t('learning.mastery_skip_message');
  return ask(state, { text }, { ...at, fields: { ...at.fields, ...given } });
}

/** The edited question becomes a branch beside the one that it was. */
export function edit(
  state: ConversationState,
  messageId: number,
  text: string,
  at: Circumstances,
): ConversationState {
  const original = state.messages.find(({ id }) => id === messageId);
  const words = text.trim();
  if (!canAsk(state) || !original || original.id < 0 || !words || words === original.content) return state;
  const { parent_message_id } = original;
  const fields = { ...at.fields, parent_message_id };
  return askUnder(state, { text: words }, { ...at, fields }, parent_message_id);
}

function askUnder(
  state: ConversationState,
  { text, attachments = [], photoMode }: Question,
  { now, language, fields }: Circumstances,
  parentId: number | null,
): ConversationState {
  const { capability, sessionId, masteryPathId, masteryMode } = state;
  const isMastery = capability === 'mastery_path' && masteryPathId !== '';
  const command: StartTurnCommand = {
    type: 'start_turn',
    content: text,
    capability,
    session_id: sessionId,
    ...(parentId !== null && parentId > 0 && { parent_message_id: parentId }),
    attachments: attachments.flatMap(toUpload),
    language,
    ...(isMastery && { mastery_path_id: masteryPathId }),
    ...(isMastery && masteryMode && { mastery_session_mode: masteryMode }),
    ...(photoMode && attachments.some(isImage) && { photo_mode: photoMode }),
    ...fields,
  };
  const asked = addMessage(withoutFailures(state), now, {
    role: 'user',
    content: text,
    parent_message_id: parentId,
    attachments: attachments.map(toSentAttachment),
  });
  const questionId = asked.messages.at(-1)?.id ?? null;
  return begin(asked, command, { parentId: questionId, now });
}

const capabilityOf = (command: TurnStart) => (command.type === 'start_turn' ? command.capability : '');

interface Beginning {
  /** The message that the answer follows. */
  parentId: number | null;
  now: number;
}

function begin(state: ConversationState, command: TurnStart, { parentId, now }: Beginning) {
  const capability = capabilityOf(command);
  const turn = newTurn(now, { command, capability, parentId, isSent: false });
  const givenAnswers = [...state.givenAnswers, ...answerIn(command)];
  const next = { ...withoutFailures(state), asked: command, turn, givenAnswers };
  if (next.unsettled) return next.unsettled.isLost ? look(next) : next;
  return withTask(next, { type: 'send', command });
}

const isImage = ({ mimeType }: PendingAttachment) => mimeType.startsWith('image/');

const toUpload = (file: PendingAttachment): AttachmentUpload[] =>
  file.base64
    ? [
        {
          type: isImage(file) ? 'image' : 'file',
          filename: file.name,
          mime_type: file.mimeType,
          base64: file.base64,
        },
      ]
    : [];

/** How a file shows in the question that it goes out with. */
export const toSentAttachment = (file: PendingAttachment): MessageAttachment => ({
  type: isImage(file) ? 'image' : 'file',
  filename: file.name,
  mime_type: file.mimeType,
  base64: file.base64,
  url: file.uri,
  size_bytes: file.size,
});

/** Writes the report of an outline that the person has confirmed. It shows no question of its own. */
export function research(
  state: ConversationState,
  outline: ResearchOutlineItem[],
  { now, language, fields = {} }: Circumstances,
): ConversationState {
  const { sessionId } = state;
  if (!canAsk(state) || !sessionId) return state;
  const { config, knowledge_bases, llm_selection } = fields;
  const parentId = lastMessage(state)?.id ?? null;
  const command: StartTurnCommand = {
    type: 'start_turn',
    content: '',
    capability: 'keen_research',
    session_id: sessionId,
    outline: outline.map(({ title, overview }) => ({ title, overview })),
    display_user_message: false,
    persist_user_message: false,
    ...(parentId !== null && parentId > 0 && { parent_message_id: parentId }),
    ...(knowledge_bases && { knowledge_bases }),
    ...(llm_selection && { llm_selection }),
    ...(config && { config }),
    language,
  };
  return begin(state, command, { parentId, now });
}

/** Asks for another answer to the last question. */
export function regenerate(state: ConversationState, now: number): ConversationState {
  const { sessionId } = state;
  if (!canAsk(state) || !sessionId) return state;
  const last = followable(state).findLast((message) => !isQuizRecord(message));
  const parentId = (last?.role === 'assistant' ? last.parent_message_id : last?.id) ?? null;
  return begin(state, { type: 'regenerate', session_id: sessionId }, { parentId, now });
}

/** Asks again what failed, unless the server turns out to have it. */
export function retry(state: ConversationState, now: number): ConversationState {
  const { asked: command, failed, unsettled } = state;
  if (state.loadError !== undefined) return loadAgain(state);
  if (!canAsk(state) || !command || !failed) return state;
  const turn = newTurn(now, { ...failed, command, capability: capabilityOf(command), isSent: false });
  const isOther = unsettled && unsettled.command !== command;
  const doubtful = isOther ? unsettled : { command, isLost: true, isAskedAgain: true };
  const givenAnswers = [...state.givenAnswers, ...answerIn(command)];
  return look({ ...withoutFailures(state), givenAnswers, turn, unsettled: doubtful });
}

/** Sends once more what the server has no answer to. */
export function askAgain(
  state: ConversationState,
  command: TurnStart,
  parentId: number | null,
  now: number,
): ConversationState {
  if (command.type === 'regenerate') return regenerate(state, now);
  const again = { ...command, session_id: state.sessionId };
  const showsQuestion = command.persist_user_message !== false;
  const question = showsQuestion && state.messages.find(({ id }) => id === parentId);
  if (!question) return begin(state, again, { parentId, now });
  if (question.id > 0 && !command.capability) return regenerate(state, now);
  if (question.id > 0) {
    // Only free answers can be written anew, so the question is asked once more beside itself.
    const { role, content, attachments, parent_message_id } = question;
    const message = { role, content, attachments, parent_message_id };
    const next = addMessage(state, now, message);
    const newId = next.messages.at(-1)?.id ?? null;
    return begin(next, { ...again, parent_message_id }, { parentId: newId, now });
  }
  const revived: ChatMessage = { ...question, metadata: {} };
  const messages = state.messages.map((message) => (message === question ? revived : message));
  return begin({ ...state, messages }, again, { parentId, now });
}

/** Ends the answer here at once; the tutor hears of it as soon as the turn is known. */
export function stop(state: ConversationState): ConversationState {
  const { turn } = state;
  if (!turn) return state;
  const { id, command, isSent } = turn;
  const isUnheard = command && isSent && !id;
  const next: ConversationState = {
    ...takeBackAnswer(state, turn),
    unsettled: isUnheard ? { command, isLost: false } : state.unsettled,
    turn: null,
    reply: null,
    mount: null,
    endedTurns: id ? [...state.endedTurns, id] : state.endedTurns,
  };
  const cancelled = id || command;
  return cancelled
    ? withTask(next, { type: 'cancel', turn: cancelled }, { type: 'read', rejoin: false, isNeeded: false })
    : next;
}

/** Answers the tutor's own questions, those of the running turn or those that a message holds. */
export function submitReply(
  state: ConversationState,
  { text, answers }: AskUserReply,
  { messageId, commandId, now }: { messageId?: number; commandId: string; now: number },
): ConversationState {
  const message = state.messages.find(({ id }) => id === messageId);
  const turn_id = message?.events.find((event) => event.turn_id)?.turn_id ?? state.turn?.id;
  if (!turn_id) return refuseReply(state, t('dom_ws.turn_ended'));
  const command: SubmitUserReply = {
    type: 'submit_user_reply',
    turn_id,
    command_id: commandId,
    ...(text && { text }),
    ...(answers && { answers }),
  };
  const reply = { command, sends: 1, dueAt: now + replyWaitMs, endsAt: now + mostSends * replyWaitMs };
  return withTask({ ...state, reply }, { type: 'send', command });
}

/** Shows the branch that is so many steps from the one shown at this message. */
export function showBranch(state: ConversationState, messageId: number, step: number): ConversationState {
  const siblings = visiblePath(state).siblingsByMessageId.get(messageId);
  const child = siblings?.siblingIds[siblings.index - 1 + step];
  return siblings && child !== undefined ? choose(state, siblings.parentId, child) : state;
}

/** An answer and its question. */
export function pairOf({ messages }: ConversationState, messageId: number): ChatMessage[] {
  const message = messages.find(({ id }) => id === messageId);
  const partner =
    message?.role === 'assistant'
      ? messages.find(({ id, role }) => id === message.parent_message_id && role === 'user')
      : messages.find(
          ({ role, parent_message_id }) => role === 'assistant' && parent_message_id === messageId,
        );
  return [message, partner].filter((one) => one !== undefined);
}

/** What had to wait for its knowledge bases goes out again as it was, now in its conversation. */
export function resend(state: ConversationState, now: number): ConversationState {
  const { mount, turn } = state;
  if (!mount || !turn?.command) return state;
  return askAgain({ ...state, mount: null, turn: null }, turn.command, turn.parentId, now);
}

/** Without its knowledge bases the question is not answered. */
export function declineMount(state: ConversationState, now: number): ConversationState {
  const { turn, mount } = state;
  if (!mount || !turn) return { ...state, mount: null };
  return addFailure(endTurn(state, turn), turn, now, mount.message || interrupted());
}
