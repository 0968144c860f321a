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
