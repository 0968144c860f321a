import { act, renderHook } from '@testing-library/react-native';

import { message, wordsLeftIn } from './fixtures';
import { unsent, useKeptWords } from './unsent';

test('what had not left is back for whoever wrote it, until it is in a field again', async () => {
  const [screen, other] = [{}, {}];
  await unsent.open('Lin');
  unsent.keep(screen, { chat: 'new', text: 'Why?' });
  unsent.keep(other, { chat: 'chat-1', text: 'How?' });
  expect(wordsLeftIn('new')).toBe('');
  unsent.leave(screen);
  expect(wordsLeftIn('new')).toBe('Why?');

  await unsent.open('Chen');
  expect(wordsLeftIn('new')).toBe('');
  await unsent.open('Lin');
  expect([wordsLeftIn('new'), wordsLeftIn('chat-1')]).toEqual(['Why?', 'How?']);

  const field = renderHook(() => useKeptWords('new'));
  act(() => field.result.current.keep('Why? Because'));
  expect(wordsLeftIn('new')).toBe('');
  field.unmount();
  expect(wordsLeftIn('new')).toBe('Why? Because');

  // Once it is sent, the field is empty.
  const next = renderHook(() => useKeptWords('new'));
  act(() => next.result.current.keep('Why? Because'));
  act(() => next.result.current.keep(''));
  next.unmount();
  await unsent.open('Chen');
  await unsent.open('Lin');
  expect([wordsLeftIn('new'), wordsLeftIn('chat-1')]).toEqual(['', 'How?']);
});

test('a question of a closed app is forgotten once its chat has it, but not for the same words elsewhere', async () => {
  await unsent.open('Lin');
  unsent.keep({}, { chat: 's', text: 'Why?', follows: 7 });
  unsent.keep({}, { chat: 's', text: 'How?' });
  unsent.write({}, 's', 'Who?');
  // The app is closed, and opened again.
  await act(() => new Promise((resolve) => setTimeout(resolve, 600)));
  await unsent.open('Chen');
  await unsent.open('Lin');
  const before = ['Why?', 'How?', 'Who?'].map((content, index) => message(index + 1, null, { content }));
  unsent.forgetArrived({ session_id: 's', messages: before });
  expect(wordsLeftIn('s')).toBe('Why?\n\nWho?');
  unsent.forgetArrived({ session_id: 's', messages: [...before, message(8, 7, { content: 'Why?' })] });
  expect(wordsLeftIn('s')).toBe('Who?');
});
