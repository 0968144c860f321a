import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';

import { useAuth } from '@/lib/session';

import { useChat } from './ChatProvider';
import { ChatConnection } from './connection';
import { useConnectionRecovery } from './useConnectionRecovery';

jest.mock('@/lib/session', () => ({ useAuth: jest.fn() }));
jest.mock('./ChatProvider', () => ({ useChat: jest.fn() }));

test.each([
  ['returning from the background', true, ['background', 'active'], 1],
  ['passing through inactive', true, ['inactive', 'background', 'active', 'active'], 1],
  ['never having left', true, ['active'], 0],
  ['returning while signed out', false, ['background', 'active'], 0],
] as const)('%s', (_, isAuthenticated, states, times) => {
  const chat = new ChatConnection();
  const reconnect = jest.spyOn(chat, 'reconnect').mockResolvedValue();
  jest.mocked(useAuth).mockReturnValue({ isAuthenticated } as ReturnType<typeof useAuth>);
  jest.mocked(useChat).mockReturnValue(chat);
  const listen = jest.spyOn(AppState, 'addEventListener');
  renderHook(() => useConnectionRecovery());

  const [, onChange] = listen.mock.lastCall ?? [];
  act(() => states.forEach((state) => onChange?.(state)));
  expect(reconnect).toHaveBeenCalledTimes(times);
});
