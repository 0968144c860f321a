import { renderHook } from '@testing-library/react-native';

import type { ChatMessage } from './types';
import { unsent } from './unsent';

/** For tests, as all here. */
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

/** What the field of a chat begins with. */
export function wordsLeftIn(chat: string): string {
  const { result, unmount } = renderHook(() => unsent.useText(chat));
  unmount();
  return result.current;
}
