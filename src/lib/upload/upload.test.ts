/*
 * Sends small files from the cache folder through `uploadMultipart`, with `File.prototype.upload`
 * mocked so that nothing leaves the device. The `upload` helper writes a file and gives the entry
 * for it; the mock notes in `sent` under which name that file lay on the disk, reports progress
 * and replies with `answer`. Both variables are shared by the tests and set back before each one,
 * so a test that wants a refusal changes `answer` before it sends.
 */
import { Directory, File, Paths } from 'expo-file-system';

import { t } from '@/i18n';
import { apiUrl, errorText } from '@/lib/http';

import { MAX_UPLOAD_FILE_BYTES, uploadMultipart } from '.';

/** Names of the files as they stood on the device when they went out. */
let sent: string[] = [];
let answer = { status: 200, body: '{"ok":true}' };

beforeEach(() => {
  sent = [];
  answer = { status: 200, body: '{"ok":true}' };
  // A plain function and no arrow, since `this` has to be the file that is being sent.
  jest.spyOn(File.prototype, 'upload').mockImplementation(async function (this: File, url, options) {
    expect(url).toBe(apiUrl('/api/files'));
    // Android refuses these signs in the address of a file.
    expect(this.uri).not.toMatch(/[[\]| ]/);
    sent.push(this.name);
    // With the frame of the form around it, more goes out than the file holds.
    for (const share of [0.5, 1.2]) options?.onProgress?.({ bytesSent: this.size * share, totalBytes: 0 });
    return { ...answer, headers: {} };
  });
});
afterEach(() => jest.restoreAllMocks());

/**
 * `name` is what the server should read, `storedAs` what the file is called on the disk. They
 * differ where the name asked for could not be a file name, such as one with slashes.
 */
function upload(name: string, bytes = 10, storedAs = name) {
  const file = new File(Paths.cache, storedAs);
  file.create({ overwrite: true });
  file.write(new Uint8Array(bytes));
  return { path: '/api/files', file: { uri: file.uri, name } };
}

test('progress runs over all files and never back', async () => {
  const onProgress = jest.fn();
  const answers = await uploadMultipart([upload('a.pdf', 100), upload('b.pdf', 300)], { onProgress });
  expect(answers).toEqual([{ ok: true }, { ok: true }]);
  // The total is 100 + 300. The first file reports 50, then 120, which is held at its size of 100.
  // The second starts from there: 100 + 150 is 250, and 100 + 360 is held at 400.
  expect(onProgress.mock.calls).toEqual([
    [50, 400],
    [100, 400],
    [250, 400],
    [400, 400],
  ]);
});

test.each([
  ['missing', null, 'Failed to read "c.pdf"; it was not added.'],
  ['too large', MAX_UPLOAD_FILE_BYTES + 1, /^"c.pdf" exceeds the 200MB per-file limit/],
])('nothing is sent where one file is %s', async (_, size, words) => {
  const last = upload('c.pdf');
  // The large file is one in name only: the first read of `size` gives 10 for a.pdf, the second
  // one byte over the limit for c.pdf. This counts on one read for each file, in their order.
  if (size === null) new File(last.file.uri).delete();
  else jest.spyOn(File.prototype, 'size', 'get').mockReturnValueOnce(10).mockReturnValueOnce(size);
  const error = await uploadMultipart([upload('a.pdf'), last]).catch((reason) => reason);
  expect(errorText(t, error)).toMatch(words);
  expect(sent).toEqual([]);
});

test('sending no files is no success', () => expect(uploadMultipart([])).rejects.toThrow());

test('the server reads the name that was asked for, which never leads into another folder', async () => {
  const asked = ['two words.pdf', '[高考真题]|100%.pdf', '../../secret\\x.pdf', '..', '.', ''];
  await uploadMultipart([
    upload('two words.pdf'),
    ...asked.slice(1).map((name) => upload(name, 10, '8f3a.tmp')),
  ]);
  // Slashes and backslashes have become underscores, so the third name can't climb out of its
  // folder. The last three leave nothing that could name a file, and go out as "file".
  expect(sent).toEqual([
    'two words.pdf',
    '[高考真题]|100%.pdf',
    '.._.._secret_x.pdf',
    'file',
    'file',
    'file',
  ]);
  // The caller's file outlives the upload, while the folder for staging is left empty.
  expect(new File(Paths.cache, '8f3a.tmp').exists).toBe(true);
  expect(new Directory(Paths.cache, 'upload-staging').list()).toEqual([]);
});

test('a refusal or a lost connection ends it with the reason', async () => {
  answer = { status: 409, body: '{"detail":" Rebuild the index first\\n"}' };
  const uploads = [upload('a.pdf'), upload('b.pdf')];
  await expect(uploadMultipart(uploads)).rejects.toMatchObject({
    status: 409,
    reason: 'Rebuild the index first',
  });
  // The refusal of the first file kept the second from being sent.
  expect(sent).toEqual(['a.pdf']);

  jest.mocked(File.prototype.upload).mockRejectedValue(new Error('Connection reset'));
  const error = await uploadMultipart(uploads).catch((reason) => reason);
  expect(errorText(t, error)).toBe('Unable to reach the server');
});
