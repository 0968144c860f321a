import { renderHook } from '@testing-library/react-native';

import { unsent } from './unsent';

function textIn(chat: string) {
  const { result, unmount } = renderHook(() => unsent.useText(chat));
  unmount();
  return result.current;
}

test('a question that had not left is back for whoever asked it, until something else is asked there', async () => {
  const [screen, other] = [{}, {}];
  await unsent.open('Lin');
  unsent.keep(screen, 'new', 'Why?');
  unsent.keep(other, 'chat-1', 'How?');
  expect(textIn('new')).toBe('');
  unsent.leave(screen);
  expect(textIn('new')).toBe('Why?');

  await unsent.open('Chen');
  expect(textIn('new')).toBe('');
  await unsent.open('Lin');
  expect([textIn('new'), textIn('chat-1')]).toEqual(['Why?', 'How?']);
  unsent.forget('new');
  await unsent.open('Lin');
  expect([textIn('new'), textIn('chat-1')]).toEqual(['', 'How?']);
});
