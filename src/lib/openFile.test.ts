import { waitFor } from '@testing-library/react-native';
import { File } from 'expo-file-system';
import { Linking } from 'react-native';

import { shareFile } from '@/platform/share';

import { opening, openFile } from './openFile';

jest.mock('@/platform/secrets', () => ({ readSecret: async () => 'secret' }));
jest.mock('@/platform/share', () => ({ shareFile: jest.fn() }));

const download = jest.spyOn(File, 'downloadFileAsync');
const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);

beforeEach(() => jest.clearAllMocks());

test('a file on the API server is downloaded with the session, once, and handed over', async () => {
  await Promise.all([openFile('/files/1', '../plan.pdf'), openFile('/files/1', '../plan.pdf')]);
  expect(download).toHaveBeenCalledTimes(1);
  expect(download.mock.lastCall?.[2]?.headers).toMatchObject({ Authorization: 'Bearer secret' });
  expect(jest.mocked(shareFile).mock.calls).toEqual([
    [expect.stringMatching(/\/downloads\/\.\._plan\.pdf$/), '../plan.pdf'],
  ]);

  download.mockRejectedValueOnce(new Error('Unable to download a file: response has status: 404'));
  await expect(openFile('files/2', 'gone.pdf')).rejects.toMatchObject({ status: 404 });
  expect(shareFile).toHaveBeenCalledTimes(1);
  expect(openURL).not.toHaveBeenCalled();
});

test('a long download tells how far it is, and can be given up', async () => {
  download.mockImplementationOnce(
    (_url, _file, { onProgress, signal } = {}) =>
      new Promise((_, reject) => {
        onProgress?.({ bytesWritten: 50, totalBytes: 200 });
        signal?.addEventListener('abort', () => reject(new Error('Aborted')));
      }),
  );
  const opened = openFile('/files/1', 'film.mp4');
  await waitFor(() => expect(opening.get()?.fraction).toBe(0.25));
  opening.get()?.cancel();
  await opened;
  expect(shareFile).not.toHaveBeenCalled();
  expect(opening.get()).toBeNull();
});

test('another web address opens outside without the session, and nothing else opens', async () => {
  for (const url of ['https://example.com/a.pdf', 'javascript:alert(1)', 'file:///etc/hosts', 'intent://x']) {
    await openFile(url, 'a.pdf');
  }
  expect(openURL.mock.calls).toEqual([['https://example.com/a.pdf']]);
  expect(download).not.toHaveBeenCalled();
});
