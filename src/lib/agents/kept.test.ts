import { onUserChange } from '@/lib/session';

import { keptConversations } from './kept';

jest.mock('@/lib/session', () => ({ onUserChange: jest.fn() }));

const talk = { messages: [], streaming: true };

test('a conversation is kept for ten minutes, and for no one else', () => {
  jest.useFakeTimers();
  const kept = keptConversations();
  kept.set('a', talk);
  jest.advanceTimersByTime(600_000);
  expect(kept.get('a')).toMatchObject(talk);
  jest.advanceTimersByTime(1);
  expect(kept.get('a')).toBeUndefined();

  kept.set('a', talk);
  jest.mocked(onUserChange).mock.calls[0]?.[0]();
  // A screen that still closes writes where nobody reads.
  kept.set('a', talk);
  expect(keptConversations().get('a')).toBeUndefined();
});
