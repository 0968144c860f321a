import { Linking } from 'react-native';

import { shareFile } from '@/platform/share';

import { openFile } from './openFile';

jest.mock('@/platform/files', () => ({ writeCacheFile: async (path: string) => `file:///cache/${path}` }));
jest.mock('@/platform/secrets', () => ({ readSecret: async () => 'secret' }));
jest.mock('@/platform/share', () => ({ shareFile: jest.fn() }));

const server = jest.fn<Promise<Response>, [string, RequestInit]>();
const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);

beforeEach(() => {
  jest.clearAllMocks();
  global.fetch = server as typeof fetch;
  server.mockImplementation(async () => new Response('content'));
});

test('a file on the API server is fetched with the session, once, and handed over', async () => {
  await Promise.all([openFile('/files/1', '../plan.pdf'), openFile('/files/1', '../plan.pdf')]);
  expect(server).toHaveBeenCalledTimes(1);
  expect(new Headers(server.mock.lastCall?.[1].headers).get('authorization')).toBe('Bearer secret');
  expect(jest.mocked(shareFile).mock.calls).toEqual([['file:///cache/shared/.._plan.pdf', '../plan.pdf']]);

  server.mockImplementation(async () => new Response('', { status: 404 }));
  await expect(openFile('files/2', 'gone.pdf')).rejects.toMatchObject({ status: 404 });
  expect(openURL).not.toHaveBeenCalled();
});

test('another web address opens outside without the session, and nothing else opens', async () => {
  for (const url of ['https://example.com/a.pdf', 'javascript:alert(1)', 'file:///etc/hosts', 'intent://x']) {
    await openFile(url, 'a.pdf');
  }
  expect(openURL.mock.calls).toEqual([['https://example.com/a.pdf']]);
  expect(server).not.toHaveBeenCalled();
});
