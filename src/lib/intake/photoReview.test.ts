/*
 * Drives createPhotoReview through its hook, with page detection, straightening and saving mocked.
 * Most tests hold an answer back with later(), act on the review meanwhile, and then let the
 * answer arrive. What they check is that an answer counts only while the work that asked for it
 * still stands in the review, and that a photo is handed over once and saved only after that
 * succeeded.
 */
import { act, renderHook } from '@testing-library/react-native';

import { openDialogs } from '@/lib/dialog';
import { detectDocQuad, docCorrectAvailable, probeDocSize, warpDocImage, type Quad } from '@/lib/doc-correct';
import { saveImageToGallery } from '@/lib/permission';

import { createPhotoReview } from './photoReview';

jest.mock('@/lib/doc-correct', () => ({
  detectDocQuad: jest.fn(),
  docCorrectAvailable: jest.fn(),
  probeDocSize: jest.fn(),
  warpDocImage: jest.fn(),
}));
jest.mock('@/lib/permission', () => ({
  // Permission is granted throughout, so whether a photo is saved depends on confirm alone.
  explainPermissionPurpose: async () => true,
  saveImageToGallery: jest.fn(),
}));

/**
 * Without a fileName, confirm takes this for a photo fresh from the camera: it makes up a name and
 * may save it to the gallery.
 */
const shot = { uri: 'file:///shot.jpg', width: 400, height: 300 };
const page: Quad = [
  [1, 1],
  [9, 1],
  [9, 9],
  [1, 9],
];

/** An answer that comes when the test says so. */
function later<Answer>() {
  // Both are replaced before later() returns, since a promise runs its executor at once.
  let give = (_answer: Answer) => {};
  let fail = () => {};
  const answer = new Promise<Answer>((resolve, reject) => {
    give = resolve;
    fail = () => reject(new Error('No memory'));
  });
  return {
    answer,
    // Wrapped in act, so that the state changes which follow the answer are rendered before the
    // test goes on.
    give: (value: Answer) => act(async () => give(value)),
    fail: () => act(async () => fail()),
  };
}

function openReview() {
  const photo = createPhotoReview();
  const { result } = renderHook(() => photo.useReview());
  return { photo, review: result };
}

beforeEach(() => {
  // This forgets calls but keeps return values, so the defaults below are set anew. Otherwise a
  // lasting mockReturnValue of one test would reach the next.
  jest.clearAllMocks();
  jest.mocked(docCorrectAvailable).mockReturnValue(true);
  jest.mocked(detectDocQuad).mockResolvedValue(null);
  jest.mocked(probeDocSize).mockResolvedValue({ width: 8, height: 8 });
});

test('the editor opens at once and takes over the corners, in pixels of the upright picture', async () => {
  const search = later<Awaited<ReturnType<typeof detectDocQuad>>>();
  jest.mocked(detectDocQuad).mockReturnValueOnce(search.answer);
  const { photo, review } = openReview();
  // The void matters: if act were given the promise, it would wait for a search that ends only
  // further down.
  act(() => void photo.begin(shot, true));
  expect(review.current).toMatchObject({ isEditing: true, corners: null, work: { kind: 'finding' } });
  // The shot claims 400 by 300, the detector 300 by 400. The detector's size must win, as the
  // corners are measured in it.
  await search.give({ points: page, coverage: 0, width: 300, height: 400 });
  expect(review.current).toMatchObject({ corners: page, work: null, source: { width: 300, height: 400 } });
});

test.each([
  ['nothing can straighten it', false, true],
  ['it is not to be straightened', true, false],
])('no page is looked for where %s', async (_, available, straightens) => {
  jest.mocked(docCorrectAvailable).mockReturnValue(available);
  const { photo, review } = openReview();
  await act(() => photo.begin(shot, straightens));
  expect(review.current).toMatchObject({ isEditing: false, work: null });
  expect(detectDocQuad).not.toHaveBeenCalled();
});

test('the photo waits for its straightening, but not for the search', async () => {
  const search = later<null>();
  jest.mocked(detectDocQuad).mockReturnValue(search.answer);
  const warp = later<string>();
  jest.mocked(warpDocImage).mockReturnValueOnce(warp.answer);
  const { photo, review } = openReview();
  const onPick = jest.fn();
  const use = () => photo.confirm((used) => onPick(used), true);

  act(() => void photo.begin(shot, true));
  act(() => void photo.straighten(page));
  // Comes to nothing, as confirm returns at once while straightening runs. The person has to
  // confirm again, as below.
  await act(use);
  expect(onPick).not.toHaveBeenCalled();
  await warp.give('file:///straight.jpg');
  await act(use);
  expect(onPick).toHaveBeenLastCalledWith({
    uri: 'file:///straight.jpg',
    width: 8,
    height: 8,
    fileName: expect.stringMatching(/^photo_\d+\.jpg$/),
  });
  // The library gets the photo as it was taken, not the straightened one.
  expect(saveImageToGallery).toHaveBeenCalledWith(shot.uri);

  // A name marks a photo from the library, which must not be saved there again, so the count of
  // saves stays at one.
  const chosen = { ...shot, fileName: 'page.png' };
  act(() => void photo.begin(chosen, true));
  await act(use);
  expect(onPick).toHaveBeenLastCalledWith(chosen);
  expect(saveImageToGallery).toHaveBeenCalledTimes(1);
  // Answers both searches after their reviews are gone. Neither may bring a review back.
  await search.give(null);
  expect(review.current).toBeNull();
});

test('where straightening fails the photo stays, and the person is told', async () => {
  const warp = later<string>();
  jest.mocked(warpDocImage).mockReturnValueOnce(warp.answer);
  const { photo, review } = openReview();
  await act(() => photo.begin(shot, true));
  act(() => void photo.straighten(page));
  await warp.fail();
  expect(review.current).toMatchObject({ shown: shot, work: null });
  expect(openDialogs.get()).toMatchObject([
    { message: expect.stringContaining('could not be straightened') },
  ]);
});

test('undo brings the photo back, also while it is being straightened', async () => {
  const warp = later<string>();
  jest.mocked(warpDocImage).mockResolvedValueOnce('file:///first.jpg').mockReturnValueOnce(warp.answer);
  const { photo, review } = openReview();
  await act(() => photo.begin(shot, true));
  await act(() => photo.straighten(page));
  expect(review.current?.shown.uri).toBe('file:///first.jpg');
  act(() => void photo.straighten(page));
  // Undo clears the work, so the second answer no longer finds its own and is dropped. The corners
  // stay, as undo puts back only the shown photo.
  act(photo.undo);
  await warp.give('file:///second.jpg');
  expect(review.current).toMatchObject({ shown: shot, corners: page, work: null });
});

test('a photo that is not taken is not saved, and goes out once', async () => {
  const { photo, review } = openReview();
  await act(() => photo.begin(shot, false));
  const onPick = jest.fn().mockRejectedValue(new Error('Too large'));
  await act(async () => {
    // Not awaited, yet confirm has marked the review as being used before it first waits. That is
    // why the undo and the second confirm below do nothing.
    const first = photo.confirm(onPick, true);
    photo.undo();
    await photo.confirm(onPick, true);
    await expect(first).rejects.toThrow('Too large');
  });
  expect(onPick).toHaveBeenCalledTimes(1);
  expect(saveImageToGallery).not.toHaveBeenCalled();
  expect(review.current).toBeNull();
});

test('a camera that is closed while its photo is made ready wants it no more', async () => {
  const { photo } = openReview();
  await act(() => photo.begin(shot, false));
  const ready = later<void>();
  const used = jest.fn();
  await act(async () => void photo.confirm((_, isWanted) => ready.answer.then(() => used(isWanted())), true));
  // Clearing empties the review, so isWanted turns false and confirm returns before it saves.
  act(photo.clear);
  await ready.give();
  expect(used).toHaveBeenCalledWith(false);
  expect(saveImageToGallery).not.toHaveBeenCalled();
});
