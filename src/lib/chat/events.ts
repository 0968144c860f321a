import { list, number, record, text, type Json } from '@/lib/http';

import type { StreamEvent } from './types';

/** Reads what the socket brings and what saved messages keep. */
export function toStreamEvent(value: unknown): StreamEvent {
  const frame = record(value);
  const event: StreamEvent = {
    type: text(frame.type),
    content: text(frame.content),
    metadata: record(frame.metadata),
  };
  const session = sessionOf(event.type, frame, event.metadata);
  const seq = number(frame.seq, null);
  const timestamp = number(frame.timestamp, null);
  if (session) event.session_id = session;
  if (seq !== null) event.seq = seq;
  if (timestamp !== null) event.timestamp = timestamp;
  if (typeof frame.accepted === 'boolean') event.accepted = frame.accepted;
  for (const name of texts) {
    const value = text(frame[name]);
    if (value) event[name] = value;
  }
  return event;
}

const texts = ['turn_id', 'stage', 'error_code', 'message', 'command_type', 'command_id'] as const;

export const toStreamEvents = (value: unknown): StreamEvent[] => list(value).map(toStreamEvent);

/** The frame that names a conversation does so in its metadata first, all others at the top. */
function sessionOf(type: string, frame: Json, metadata: Json): string {
  const [own, further] = [text(frame.session_id), text(metadata.session_id)];
  return type === 'session' ? further || own : own || further;
}

/** What the tools returned. */
export const toolPayload = ({ metadata }: StreamEvent): Json =>
  isRecord(metadata.tool_metadata) ? metadata.tool_metadata : metadata;

export const isRecord = (value: unknown): value is Json =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const endsTurn = ({ type, metadata }: StreamEvent): boolean =>
  type === 'done' || type === 'error' || metadata.turn_terminal === true;

/** Why a question or an answer may not be shown. Such refusals have a card of their own. */
export const COMPLIANCE_ERROR_CODES: readonly unknown[] = [
  'CONTENT_BLOCKED',
  'PROVIDER_MODERATION',
  'YOUTH_BLOCKED',
  'YOUTH_LOCKED',
];
