/*
 * Checks what openFile does with an address: files on the API server are downloaded with the
 * session and handed to shareFile, other web addresses go to Linking, and the rest is ignored. The
 * device's download, the sharing and the stored secret are replaced or watched, so each test can
 * steer the download and see what was passed on. The store opening holds the progress and the way
 * to cancel.
 */
import { waitFor } from '@testing-library/react-native';
import { DownloadTask, File } from 'expo-file-system';
import { Linking } from 'react-native';

import { shareFile } from '@/platform/share';

import { opening, openFile } from './openFile';

jest.mock('@/platform/secrets', () => ({ readSecret: async () => 'secret' }));
jest.mock('@/platform/share', () => ({ shareFile: jest.fn() }));

const download = jest.spyOn(File, 'createDownloadTask');
const answer = jest.spyOn(DownloadTask.prototype, 'downloadAsync');
const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);

// Forgets the calls but keeps the implementations, so openURL still resolves in each test.
beforeEach(() => jest.clearAllMocks());

test('a file on the API server is downloaded with the session, once, and handed over', async () => {
  const open = () => openFile('/files/[1]|100%', '../[真题]|1.pdf');
  // The second call starts while the first is under way and must join it instead of downloading
  // again.
  await Promise.all([open(), open()]);
  expect(download).toHaveBeenCalledTimes(1);
  const [url, file, options] = download.mock.lastCall ?? [];
  // Android takes no other addresses.
  expect(url).toMatch(/\/files\/%5B1%5D%7C100%25$/);
  // The slash in the name becomes an underscore, so the name stays a single part of the path
  // inside downloads. The other special characters are percent-encoded.
  expect(file?.uri).toMatch(/\/downloads\/\.\._%5B%E7%9C%9F%E9%A2%98%5D%7C1\.pdf$/);
  expect(options?.headers).toMatchObject({ Authorization: 'Bearer secret' });
  // The person still gets the file under its original name.
  expect(shareFile).toHaveBeenCalledWith('file:///mock/downloaded-file', '../[真题]|1.pdf');

  answer.mockRejectedValueOnce(new Error('Unable to download a file: HTTP 404'));
  // The status is known only from the text of the device's error. The address without a leading
  // slash counts as one on the API server too.
  await expect(openFile('files/2', 'gone.pdf')).rejects.toMatchObject({ status: 404 });
  // Still the one call from above: two joined openings share once, and the failed download adds
  // nothing.
  expect(shareFile).toHaveBeenCalledTimes(1);
  expect(openURL).not.toHaveBeenCalled();
});

test('a long download tells how far it is, and can be given up, even if the device never answers', async () => {
  // This promise never settles, so awaiting opened below can end only through the cancellation.
  answer.mockReturnValueOnce(new Promise(() => undefined));
  const opened = openFile('/files/1', 'film.mp4');
  // Progress can be reported only once the download has begun.
  await waitFor(() => expect(answer).toHaveBeenCalled());
  // 50 of 200 bytes make the fraction 0.25.
  download.mock.lastCall?.[2]?.onProgress?.({ bytesWritten: 50, totalBytes: 200 });
  expect(opening.get()?.fraction).toBe(0.25);
  opening.get()?.cancel();
  await opened;
  expect(shareFile).not.toHaveBeenCalled();
  expect(opening.get()).toBeNull();
});

test('another web address opens outside without the session, and nothing else opens', async () => {
  for (const url of ['https://example.com/a.pdf', 'javascript:alert(1)', 'file:///etc/hosts', 'intent://x']) {
    await openFile(url, 'a.pdf');
  }
  // The other three addresses are passed over without an error, since each awaited call resolves.
  expect(openURL.mock.calls).toEqual([['https://example.com/a.pdf']]);
  expect(download).not.toHaveBeenCalled();
});
