import { MutationObserver, QueryObserver } from '@tanstack/react-query';

import { onUserChange } from '@/lib/session';

import { queryClient, showChange } from '.';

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

test('what one person has sent shows nothing to the next', async () => {
  let accept: (() => void) | undefined;
  const onSuccess = jest.fn();
  const mutationFn = () => new Promise<void>((resolve) => (accept = resolve));
  const sent = new MutationObserver(queryClient, { mutationFn, onSuccess }).mutate(undefined);
  await Promise.resolve();
  jest.mocked(onUserChange).mock.lastCall?.[0]();
  accept?.();
  await sent;
  expect(onSuccess).not.toHaveBeenCalled();
});

test.each([['first'], ['later']])(
  'a %s answer to a question from before a change does not undo it',
  async (which) => {
    let names = ['Lin', 'Chen'];
    const answers: ((names: string[]) => void)[] = [];
    const queryFn = () => new Promise<string[]>((resolve) => answers.push(resolve));
    const screen = new QueryObserver(queryClient, { queryKey: [which], queryFn });
    const close = screen.subscribe(() => undefined);
    if (which === 'later') {
      answers.pop()?.(names);
      await new Promise((resolve) => setTimeout(resolve));
      void screen.refetch();
    }

    const before = answers.pop();
    names = ['Chen'];
    showChange<string[]>([which], () => names);
    before?.(['Lin', 'Chen']);
    await new Promise((resolve) => setTimeout(resolve));
    expect(screen.getCurrentResult().data).toEqual(which === 'later' ? names : undefined);
    answers.pop()?.(names);
    await new Promise((resolve) => setTimeout(resolve));
    expect(screen.getCurrentResult().data).toEqual(names);
    close();
  },
);

test('a request that outlives its screen leaves the phone in peace while it runs', async () => {
  let accept: (() => void) | undefined;
  const request = new MutationObserver(queryClient, {
    mutationFn: () => new Promise<void>((resolve) => (accept = resolve)),
  });
  const close = request.subscribe(() => undefined);
  const sent = request.mutate();
  const timers = jest.spyOn(global, 'setTimeout');
  close();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(timers.mock.calls.length).toBeLessThan(5);
  accept?.();
  await sent;
  timers.mockRestore();
});
