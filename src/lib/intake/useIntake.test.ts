/*
 * Runs the useIntake hook and pickDocuments with the pickers, the photo compressor and the native
 * copying mocked, while documents are real entries in the cache folder. Each test queues what the
 * next picker or compression gives, adds it through the hook, and then looks at the list and at
 * what onRefused heard. Sizes are chosen around the limits for messages, 20 MB a file and 25 MB in
 * total, and the 200 MB for uploads.
 */
import { Device } from '@modules/device';
import { act, renderHook } from '@testing-library/react-native';
import { File, Paths } from 'expo-file-system';

import { compressPhoto } from '@/platform/photo';
import { openDocumentPicker } from '@/platform/pickers';

import { forUploads, pickDocuments, useIntake } from '.';

jest.mock('@modules/device', () => ({ Device: { copyDocument: jest.fn() } }));
jest.mock('@/platform/photo', () => ({ compressPhoto: jest.fn() }));
jest.mock('@/platform/pickers', () => ({ openDocumentPicker: jest.fn() }));

const mb = 1024 * 1024;

function storedFile(name: string, content = 'Text') {
  const file = new File(Paths.cache, name);
  file.write(content);
  return { uri: file.uri, name, mimeType: 'text/plain', lastModified: 0 };
}

/**
 * Each call queues the answer for one opening of the picker. Without a size, the intake has to
 * measure the file itself.
 */
function pickNext(...assets: (ReturnType<typeof storedFile> & { size?: number })[]) {
  jest.mocked(openDocumentPicker).mockResolvedValueOnce({ canceled: false, assets });
}

/**
 * Sizes of photos are worked out from the base64 at 0.75 bytes a character, hence the 4 / 3. For
 * one megabyte repeat drops a third of a character, and rounding brings the size back to 1048576.
 */
const photoOf = (megabytes: number) =>
  jest.mocked(compressPhoto).mockResolvedValueOnce({
    uri: 'file:///small.jpg',
    base64: 'x'.repeat((megabytes * mb * 4) / 3),
    width: 1,
    height: 1,
  });

function openIntake(rules?: typeof forUploads) {
  const onRefused = jest.fn();
  const { result } = renderHook(() => useIntake({ rules, onRefused }));
  return {
    onRefused,
    intake: result,
    // Read anew on each call, since every render replaces result.current.
    names: () => result.current.files.map(({ name }) => name),
    addDocuments: () => act(() => result.current.addDocuments()),
    addPhoto: (fileName: string) =>
      act(() => result.current.addPhoto({ uri: 'file:///large.jpg', fileName })),
  };
}

beforeEach(() => {
  // The server's limits can't be fetched, so the usual ones hold.
  global.fetch = jest.fn().mockRejectedValue(new Error('No network'));
});

test('what fits is added with its content, and the first of each kind that is not is named', async () => {
  const { intake, names, addDocuments, onRefused } = openIntake();
  const large = { ...storedFile('large.txt'), size: 30 * mb };
  // A size of 0 counts as untold: the file is measured, found to have 21 MB, and refused like the
  // one that told its size.
  const largeUntold = { ...storedFile('untold.txt', 'x'.repeat(21 * mb)), size: 0 };
  // Its stated size passes the limits, so it fails only when its content is read.
  const gone = { ...storedFile('gone.txt'), uri: 'file:///nowhere/gone.txt', size: 4 };
  const remote = { ...storedFile('remote.txt'), uri: 'https://example.com/remote.txt', size: 4 };
  pickNext(large, large, largeUntold, storedFile('a.txt'), gone, remote, { ...storedFile('b.txt'), size: 4 });
  await addDocuments();
  expect(names()).toEqual(['a.txt', 'b.txt']);
  expect(intake.current.files[0]).toMatchObject({ base64: btoa('Text'), size: 4 });
  // Three files were too large and two unreadable. Each reason names its first file and counts the
  // others.
  expect(onRefused.mock.calls).toEqual([
    [
      '"large.txt" exceeds the 20MB per-file limit and was not added. (+2)\n' +
        'Failed to read "gone.txt"; it was not added. (+1)',
    ],
  ]);
});

test('photos count against the limits like files', async () => {
  const { names, addDocuments, addPhoto, onRefused } = openIntake();
  photoOf(18);
  await addPhoto('page.jpg');
  // Ten megabytes are fine for one file, but 18 + 10 = 28 exceeds the total of 25. The photo below
  // fails likewise with 18 + 9 = 27.
  pickNext({ ...storedFile('notes.txt'), size: 10 * mb });
  await addDocuments();
  photoOf(9);
  await addPhoto('second.jpg');
  expect(names()).toEqual(['page.jpg']);
  expect(onRefused.mock.calls.flat()).toEqual([
    expect.stringContaining('25MB total limit; "notes.txt" was not added'),
    expect.stringContaining('25MB total limit; "second.jpg" was not added'),
  ]);
});

test('a photo that can neither be made smaller nor read is refused with a word', async () => {
  // The fallback reads the photo's own file, and nothing lies at that address either.
  jest.mocked(compressPhoto).mockRejectedValue(new Error('No picture'));
  const { names, addPhoto, onRefused } = openIntake();
  expect(await addPhoto('broken.heic')).toEqual([]);
  expect(names()).toEqual([]);
  expect(onRefused).toHaveBeenCalledWith('Failed to read "broken.heic"; it was not added.');
});

test('what was chosen shows as coming until it is read, and has the name of what was made of it', async () => {
  const { intake, names } = openIntake();
  let finish = () => {};
  const photo = { uri: 'file:///small.jpg', base64: 'abcd', width: 1, height: 1 };
  jest.mocked(compressPhoto).mockReturnValueOnce(new Promise((resolve) => (finish = () => resolve(photo))));
  await act(async () => void intake.current.addPhoto({ uri: 'file:///large.jpg', fileName: 'page.heic' }));
  expect([intake.current.isReading, names()]).toEqual([true, []]);
  await act(async () => finish());
  // The address changed from large.jpg to small.jpg, which tells that a JPEG was made, so the
  // ending changes too.
  expect([intake.current.isReading, names()]).toEqual([false, ['page.jpg']]);
});

test('what was sent goes, and what was added meanwhile stays', async () => {
  const { intake, names, addDocuments } = openIntake();
  // The same file twice gives two entries. Removal goes by object and not by name, so both must be
  // handed to remove.
  pickNext(storedFile('sent.txt'), storedFile('sent.txt'));
  await addDocuments();
  const sent = intake.current.files;
  pickNext(storedFile('later.txt'));
  await addDocuments();
  act(() => intake.current.remove(...sent));
  expect(names()).toEqual(['later.txt']);
});

test('uploads keep no content in memory and may be larger', async () => {
  const { intake, addDocuments, addPhoto, onRefused } = openIntake(forUploads);
  photoOf(1);
  await addPhoto('page.jpg');
  // Exactly 200 MB still passes; one more is refused.
  pickNext({ ...storedFile('book.pdf'), size: 200 * mb }, { ...storedFile('films.zip'), size: 201 * mb });
  await addDocuments();
  expect(intake.current.files).toMatchObject([{ name: 'page.jpg' }, { name: 'book.pdf' }]);
  expect(intake.current.files.some(({ base64 }) => base64)).toBe(false);
  expect(onRefused).toHaveBeenCalledWith(expect.stringContaining('"films.zip" exceeds the 200MB'));
});

test('what another app lends is copied under its own name, as long as it may be sent at all', async () => {
  const { intake, addDocuments, onRefused } = openIntake(forUploads);
  const copy = storedFile('copy.pdf');
  const copyDocument = jest.mocked(Device!.copyDocument).mockResolvedValueOnce(copy.uri);
  const lent = (name: string, size?: number) => ({ ...copy, uri: 'content://1', name, size });
  pickNext(lent('a/[真题].pdf'), lent('film.mp4', 201 * mb));
  await addDocuments();
  // Only the copy gets a name fit for a file system; the list keeps the slash. The film is over
  // the limit for everything, so it is never copied.
  expect(copyDocument.mock.calls).toEqual([['content://1', 'a_[真题].pdf']]);
  expect(intake.current.files).toMatchObject([{ uri: copy.uri, name: 'a/[真题].pdf', size: 4 }]);

  // A failed copy leaves an empty address, which is then refused as unreadable.
  copyDocument.mockRejectedValueOnce(new Error('It lies in a cloud'));
  pickNext(lent('gone.pdf', 4));
  await addDocuments();
  expect(intake.current.files).toHaveLength(1);
  expect(onRefused).toHaveBeenLastCalledWith('Failed to read "gone.pdf"; it was not added.');
});

test('one document picker is open at a time', async () => {
  pickNext(storedFile('a.txt'));
  // Not awaited, so the first picker is still open when the second call comes. That one counts as
  // cancelled and doesn't use up the queued answer.
  const first = pickDocuments();
  expect(await pickDocuments()).toEqual({ canceled: true, assets: null });
  expect((await first).assets).toHaveLength(1);

  jest.mocked(openDocumentPicker).mockRejectedValueOnce(new Error('Different document Picking in progress'));
  await expect(pickDocuments()).rejects.toThrow(/^A previous file selection is still unfinished/);
  // Shows that a failed picker doesn't block the next one.
  pickNext();
  expect(await pickDocuments()).toMatchObject({ canceled: false });
});
