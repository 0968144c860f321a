import { QueryObserver } from '@tanstack/react-query';

import { onUserChange } from '@/lib/session';

import { queryClient } from '.';

jest.mock('@/lib/session', () => ({ onUserChange: jest.fn() }));

test('answers meant for one person are gone when another comes', async () => {
  let person = 'Lin';
  const options = { queryKey: ['me'], queryFn: async () => person };
  const screen = new QueryObserver(queryClient, options);
  const close = screen.subscribe(() => undefined);
  await screen.refetch();
  queryClient.setQueryData(['closed screen'], 'Lin');

  person = 'Chen';
  const [forget] = jest.mocked(onUserChange).mock.lastCall ?? [];
  forget?.();
  expect(screen.getCurrentResult().data).toBeUndefined();
  expect(queryClient.getQueryData(['closed screen'])).toBeUndefined();
  await screen.refetch();
  expect(screen.getCurrentResult().data).toBe('Chen');
  close();
});

test('a screen that closes as its person leaves asks nothing more, and leaves nothing behind', async () => {
  const ask = jest.fn(async () => 'Lin');
  const screen = new QueryObserver(queryClient, { queryKey: ['kept'], queryFn: ask, gcTime: 60_000 });
  const close = screen.subscribe(() => undefined);
  await screen.refetch();
  ask.mockClear();

  jest.mocked(onUserChange).mock.lastCall?.[0]();
  close();
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(ask).not.toHaveBeenCalled();
  expect(queryClient.getQueryData(['kept'])).toBeUndefined();
  queryClient.clear();
});
