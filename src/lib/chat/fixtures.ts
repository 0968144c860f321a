import type { ChatMessage } from './types';

/** For tests. */
export const message = (
  id: number,
  parent_message_id: number | null = null,
  more: Partial<ChatMessage> = {},
): ChatMessage => ({
  id,
  session_id: 's',
  role: 'user',
  content: `message ${id}`,
  parent_message_id,
  capability: '',
  events: [],
  attachments: [],
  created_at: 0,
  metadata: {},
  ...more,
});
