import { keptConversations } from './kept';

let mockForget = () => {};
jest.mock('@/lib/session', () => ({ onUserChange: (forget: () => void) => (mockForget = forget) }));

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
  mockForget();
  // A screen that still closes writes where nobody reads.
  kept.set('a', talk);
  expect(keptConversations().get('a')).toBeUndefined();
});
