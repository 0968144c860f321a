import { list, record, text, type Json } from '@/lib/http';

import { extractAskUserPayload } from './askUser';
import { isQuizRecord, type SiblingInfo } from './branches';
import { spokenText, stripLeakedHandoffJson } from './content';
import { collectMasteryQuestions } from './mastery';
import {
  extractMathAnimatorResult,
  extractQuizQuestions,
  extractStreamingQuizQuestions,
  extractVisualizeResult,
} from './toolResults';
import type {
  ChatMessage,
  ChatMessageView,
  PosedQuestion,
  QuizAnswer,
  QuizQuestion,
  ResearchOutlineItem,
} from './types';

/** The rows of a transcript, each with all that its card needs. A row that did not change is the same object. */
export function buildDisplayMessages(
  messages: readonly ChatMessage[],
  siblingsByMessageId: ReadonlyMap<number, SiblingInfo>,
): ChatMessageView[] {
  const answers = recordedAnswers(messages);
  const reports = reportsByOutline(messages);
  const hidden = new Set(reports.values());
  const noticed = new Set(
    messages.map(({ role, parent_message_id }) => role === 'system' && parent_message_id),
  );
  return messages
    .filter((message) => !isQuizRecord(message) && !hidden.has(message))
    .map((message) => {
      const siblings = siblingsByMessageId.get(message.id);
      const isBrokenOff = message.role === 'assistant' && noticed.has(message.id);
      return rowOf(message, isBrokenOff, siblings, answers.get(message), reports.get(message));
    });
}

/** What was built for a message, and the surroundings it was built in. */
const built = new WeakMap<
  ChatMessage,
  { row: ChatMessageView; surroundings: string; report?: ChatMessage }
>();

function rowOf(
  message: ChatMessage,
  isBrokenOff: boolean,
  siblings?: SiblingInfo,
  quizAnswers?: QuizAnswer[],
  report?: ChatMessage,
): ChatMessageView {
  const sibling = siblings && { index: siblings.index, total: siblings.total };
  const hasMore = isBrokenOff || sibling || quizAnswers;
  const surroundings = hasMore ? JSON.stringify([isBrokenOff, sibling, quizAnswers]) : '';
  const last = built.get(message);
  if (last?.surroundings === surroundings && last.report === report) return last.row;

  // The report stands in the place of its outline.
  const attachments = [...message.attachments, ...(report?.attachments ?? [])];
  const told = report ? { ...message, content: report.content || message.content, attachments } : message;
  const row = { ...buildRow(told), isBrokenOff, sibling, quizAnswers, hasReport: report !== undefined };
  built.set(message, { row, surroundings, report });
  return row;
}

function buildRow(message: ChatMessage): ChatMessageView {
  const { id, firstId, role, capability, events, attachments, created_at, metadata } = message;
  const result = resultOf(message);
  const spoken = spokenText(message.content);
  const told = role === 'assistant' ? stripLeakedHandoffJson(spoken) : spoken;
  const content = [told, masteryOptions(message)].filter(Boolean).join('\n\n');
  const compliance = metadata.compliance_error;
  const hasActions = role === 'assistant' && !compliance && content.trim() !== '';
  const isFree = capability === '' || capability === 'chat';
  return {
    id,
    firstId,
    role,
    content,
    compliance,
    failed: metadata.turn_failed,
    created_at,
    attachments,
    capability,
    events,
    quizQuestions: quizOf(message),
    visualizeResult: capability === 'visualize' ? extractVisualizeResult(result) : undefined,
    mathAnimatorResult: capability === 'math_animator' ? extractMathAnimatorResult(result) : undefined,
    ...outlineOf(message),
    askUserCard: extractAskUserPayload(events),
    canEdit: role === 'user' && id > 0,
    actions: hasActions ? { copy: true, del: id > 0, regen: id > 0 && isFree } : undefined,
  };
}

const resultOf = ({ events }: ChatMessage): Json | undefined =>
  events.find(({ type }) => type === 'result')?.metadata;

const quizOf = (message: ChatMessage): QuizQuestion[] | undefined =>
  message.capability === 'keen_question'
    ? (extractQuizQuestions(resultOf(message)) ?? extractStreamingQuizQuestions(message.events))
    : undefined;

function outlineOf(message: ChatMessage): Pick<ChatMessageView, 'outlinePreview' | 'outlineTopic'> {
  const result = message.capability === 'keen_research' ? record(resultOf(message)) : {};
  const items = list(result.sub_topics ?? result.outline_preview).map((value): ResearchOutlineItem => {
    const { title, overview } = record(value);
    return { title: text(title), overview: text(overview) };
  });
  return items.length > 0
    ? { outlinePreview: items, outlineTopic: text(result.topic) }
    : { outlineTopic: '' };
}

/** An answer to choose may be a tag or a blank of HTML, which would not be seen. */
const shown = (body: string) => body.replace(/^(?=(?:<[^<>]*>|&nbsp;)$)/, '\\');

/** Guided learning asks in cards that go away, so the choices stay with the text. */
function masteryOptions({ role, capability, events }: ChatMessage): string {
  if (role !== 'assistant' || capability !== 'mastery_path') return '';
  const posed = [...collectMasteryQuestions(events).values()].filter(({ options }) => options.length > 0);
  const lines = ({ prompt, options }: PosedQuestion) =>
    [prompt, ...options.map(({ label, body }) => `**${label}.** ${shown(body)}`)].join('  \n');
  return posed.map(lines).join('\n\n');
}

/** Each report that follows an outline is shown with the nearest one; a further report stands for itself. */
function reportsByOutline(messages: readonly ChatMessage[]): Map<ChatMessage, ChatMessage> {
  const reports = new Map<ChatMessage, ChatMessage>();
  let outline: ChatMessage | undefined;
  for (const message of messages) {
    if (message.role !== 'assistant' || message.capability !== 'keen_research') continue;
    if (resultOf(message)?.outline_preview) outline = message;
    else if (outline && !reports.has(outline)) reports.set(outline, message);
  }
  return reports;
}

/**
 * The answers to each quiz, which the server keeps as hidden messages after it. An answer belongs to the nearest quiz
 * that asked its question, since each quiz counts its questions anew.
 */
function recordedAnswers(messages: readonly ChatMessage[]): Map<ChatMessage, QuizAnswer[]> {
  const answers = new Map<ChatMessage, QuizAnswer[]>();
  /** The nearest first. */
  const quizzes: { message: ChatMessage; questions: QuizQuestion[] }[] = [];
  for (const message of messages) {
    const questions = quizOf(message);
    if (questions?.length) quizzes.unshift({ message, questions });
    if (!isQuizRecord(message)) continue;
    for (const line of message.content.split('\n')) {
      const answer = readAnswer(line);
      const asking = quizzes.find(({ questions }) =>
        questions.some(({ question }) => line.includes(question)),
      );
      const quiz = (asking ?? quizzes[0])?.message;
      if (quiz && answer) answers.set(quiz, mergeQuizAnswers(answers.get(quiz) ?? [], [answer]));
    }
  }
  return answers;
}

function readAnswer(line: string): QuizAnswer | undefined {
  const answered = /-> Answered:\s*(.*?)\s*\((Correct|Incorrect)/.exec(line);
  if (!answered) return undefined;
  const [, userAnswer = '', verdict] = answered;
  return {
    questionId: /\[([^\]]+)\]/.exec(line)?.[1] ?? '',
    userAnswer,
    isCorrect: verdict === 'Correct',
    correctAnswer: /correct:\s*(.*)\)\s*$/.exec(line)?.[1]?.trim() ?? '',
    explanation: '',
  };
}

/** One answer to each question, the later where there are two. */
function mergeQuizAnswers(earlier: readonly QuizAnswer[], later: readonly QuizAnswer[]): QuizAnswer[] {
  return [...new Map([...earlier, ...later].map((answer) => [answer.questionId, answer])).values()];
}
