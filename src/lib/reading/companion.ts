import { toolPayload, type ReadingPassage, type StartTurnCommand, type StreamEvent } from '@/lib/chat';
import { listChatSessions } from '@/lib/chat/client';
import { number, oneOf, record, text } from '@/lib/http';
import { inAddress } from '@/lib/inAddress';
import { makeOnce } from '@/lib/makeOnce';

import { createConversation } from './client';

/** The tutor as a companion to what someone reads. */
export const READING_WORKSPACE_MODE = 'immersive_reading';

/** What each question to the companion carries. */
export function buildReadingTurnFields(passage: ReadingPassage): Partial<StartTurnCommand> {
  const { workspaceId, materialId, locator, selection } = passage;
  const isPlaced = locator > 0 || selection !== '';
  return {
    workspace_mode: READING_WORKSPACE_MODE,
    ...(workspaceId && { reading_workspace_id: workspaceId }),
    ...(materialId && { reading_material_id: materialId }),
    ...(isPlaced && {
      reading_viewport: { ...(locator > 0 && { locator }), ...(selection && { selection }) },
    }),
  };
}

/** Opens a chat about a material, and gives its `session_id`. */
export const openCompanion = makeOnce(
  ({ workspaceId, title, materialId }: { workspaceId: string; title: string; materialId: string }) =>
    createConversation(workspaceId, title, materialId),
  async ({ title }, since) =>
    (await listChatSessions()).find(
      (chat) => chat.title === title && chat.message_count === 0 && chat.updated_at >= since,
    )?.session_id,
);

/** A chat about a passage, which the server has opened. */
export const companionChat = (sessionId: string, passage: ReadingPassage) => ({
  pathname: '/(workspace)/chat/[sessionId]' as const,
  params: {
    sessionId,
    workspace_mode: READING_WORKSPACE_MODE,
    reading_workspace_id: passage.workspaceId,
    reading_material_id: passage.materialId,
    reading_locator: String(passage.locator),
    reading_selection: inAddress(passage.selection),
  },
});

export interface ReaderAction {
  reader_action: 'goto' | 'annotate' | 'switch_tab';
  material_id?: string;
  locator?: number;
  quote?: string;
}

/** What a tool of the companion's wants the reader to do. */
export function readerActionFrom(event: StreamEvent): ReaderAction | null {
  if (event.type !== 'tool_result') return null;
  const payload = record(toolPayload(event));
  const reader_action = oneOf(payload.reader_action, ['goto', 'annotate', 'switch_tab', ''], '');
  if (!reader_action) return null;
  const locator = number(payload.locator);
  return {
    reader_action,
    material_id: text(payload.material_id) || undefined,
    locator: Number.isInteger(locator) && locator > 0 ? locator : undefined,
    quote: text(payload.quote) || undefined,
  };
}

/** Where the companion leads, as an address of the reader. */
export function placeOf(event: StreamEvent, workspaceId: string) {
  const action = readerActionFrom(event);
  if (!action?.locator || action.reader_action === 'annotate' || !workspaceId) return undefined;
  const { locator, material_id = '', quote = '' } = action;
  return {
    pathname: '/reading/[workspaceId]' as const,
    params: { workspaceId, material: material_id, locator: String(locator), quote: inAddress(quote) },
  };
}

/** The id of a material in its own form; `null` for anything else. */
export function normalizeReadingMaterialId(value: unknown): string | null {
  const id = typeof value === 'string' ? value.trim().toLowerCase() : '';
  return /^(?:[\da-f]{8,64}|rm_[\da-f]{12})$/.test(id) ? id : null;
}

/** Which version of a material it is, counted from 1; `null` for anything else. */
export function normalizeReadingMaterialRevision(value: unknown): number | null {
  const revision = number(value);
  return Number.isSafeInteger(revision) && revision >= 1 ? revision : null;
}
