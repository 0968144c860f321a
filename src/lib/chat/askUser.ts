import { first, list, record, text, type Json } from '@/lib/http';

import { isRecord, toolPayload } from './events';
import type {
  AskUserAnswer,
  AskUserCard,
  AskUserOption,
  AskUserPayload,
  AskUserQuestion,
  StreamEvent,
} from './types';

const trimmed = (value: unknown): string | undefined =>
  typeof value === 'string' ? value.trim() || undefined : undefined;

function normaliseOptions(options: readonly unknown[]): AskUserOption[] {
  return options.flatMap((option): AskUserOption[] => {
    if (typeof option === 'string') return option.trim() ? [option.trim()] : [];
    const label = text(record(option).label).trim();
    return label ? [{ label, description: trimmed(record(option).description) }] : [];
  });
}

/** A questionnaire, or the older form with one question; nothing where it asks nothing. */
export function normaliseAskUserPayload(value: unknown): AskUserPayload | undefined {
  if (!isRecord(value)) return undefined;
  const asked = Array.isArray(value.questions) ? value.questions : [onlyQuestion(value)];
  const questions = asked.map(record).filter(promptOf).map(toQuestion);
  if (questions.length === 0) return undefined;
  return { intro: Array.isArray(value.questions) ? trimmed(value.intro) : undefined, questions };
}

const onlyQuestion = ({ question, options, multi_select, multiSelect }: Json): Json => ({
  question,
  options,
  multi_select,
  multiSelect,
});

const promptOf = (question: Json): string => text(first(question, 'prompt', 'question')).trim();

const toQuestion = (question: Json, index: number): AskUserQuestion => ({
  id: question.id ? text(question.id) : `q${index + 1}`,
  prompt: promptOf(question),
  header: trimmed(question.header),
  multi_select: Boolean(first(question, 'multi_select', 'multiSelect')),
  options: normaliseOptions(list(question.options)),
  allow_free_text: question.allow_free_text !== false,
  placeholder: trimmed(question.placeholder),
});

/** The last questionnaire among the events, with its answers once it was answered. */
export function extractAskUserPayload(events: readonly StreamEvent[]): AskUserCard | undefined {
  let asked: { payload: AskUserPayload; call: string } | undefined;
  let resolution: Json | undefined;
  for (const event of events) {
    const { type, metadata } = event;
    if (type === 'progress' && metadata.ask_user_resolved) resolution = metadata;
    if (type !== 'tool_result' || !isRecord(metadata.tool_metadata)) continue;
    const payload = normaliseAskUserPayload(toolPayload(event).ask_user);
    if (!payload) continue;
    asked = { payload, call: text(metadata.tool_call_id) };
    resolution = undefined;
  }
  if (!asked) return undefined;

  const { payload, call } = asked;
  const isResolved = resolution && (!call || text(resolution.ask_user_tool_call_id) === call);
  if (!resolution || !isResolved) return { payload, resolved: false };
  return { payload, resolved: true, answers: answersIn(resolution, payload) };
}

function answersIn({ answers, reply_preview }: Json, { questions }: AskUserPayload): AskUserAnswer[] {
  const given = list(answers).flatMap((value) => {
    const answer = record(value);
    const questionId = text(first(answer, 'questionId', 'id')).trim();
    return questionId ? [{ questionId, text: text(answer.text) }] : [];
  });
  const whole = { questionId: questions[0]?.id ?? '', text: text(reply_preview) };
  return given.length > 0 ? given : [whole];
}

/** Whether an answer is one of the options, and not the person's own words. */
export const isOption = ({ options }: AskUserQuestion, answer: string): boolean =>
  options.some((option) => (typeof option === 'string' ? option : option.label).trim() === answer.trim());
