/*
 * Checks compressPickedPhoto where a JPEG can be made and where it must fall back to the photo as
 * it came. The mocked manipulator decodes nothing: it only carries a width and height through
 * resize, render and save. So the expected sizes follow from the scaling alone, and a name without
 * a size makes it throw.
 */
import { File, Paths } from 'expo-file-system';

import { compressPickedPhoto } from './photo';

/** Reads pictures whose names tell their size, as in "30x20.jpg". */
jest.mock('expo-image-manipulator', () => {
  function manipulate(source: string | { width: number; height: number }) {
    let size = typeof source === 'string' ? sizeIn(source) : source;
    const context = {
      resize(next: typeof size) {
        size = next;
        return context;
      },
      release: () => undefined,
      renderAsync: async () => ({
        ...size,
        release: () => undefined,
        // Eight characters of base64, times 0.75, give the fileSize of 6 expected below.
        saveAsync: async () => ({ ...size, uri: 'file:///new.jpg', base64: 'abcdefgh' }),
      }),
    };
    return context;
  }
  function sizeIn(name: string) {
    const [, width, height] = /(\d+)x(\d+)/.exec(name) ?? [];
    if (!width) throw new Error('No picture');
    return { width: Number(width), height: Number(height) };
  }
  return { SaveFormat: { JPEG: 'jpeg' }, ImageManipulator: { manipulate } };
});

test.each([
  ['4032x3024', 2048, 1536],
  ['3000x4000', 1536, 2048],
  ['3000x2001', 2048, 1366],
  ['1000x800', 1000, 800],
])('a photo of %s becomes a JPEG of %i by %i', async (size, width, height) => {
  expect(await compressPickedPhoto({ uri: `file:///${size}.png`, mimeType: 'image/png' })).toEqual({
    uri: 'file:///new.jpg',
    base64: 'abcdefgh',
    mimeType: 'image/jpeg',
    fileSize: 6,
    width,
    height,
  });
});

test('a photo that the device can not read comes back as it was', async () => {
  const file = new File(Paths.cache, 'strange.png');
  // Eight bytes make twelve characters of base64 with padding, so the estimate is 9, not 8.
  file.write('Picture!');
  expect(await compressPickedPhoto({ uri: file.uri, mimeType: 'image/png', width: 9 })).toEqual({
    uri: file.uri,
    base64: btoa('Picture!'),
    mimeType: 'image/png',
    fileSize: 9,
    width: 9,
    height: 2048,
  });
  // With nothing to read, the size the caller gave is kept.
  const gone = await compressPickedPhoto({ uri: 'file:///nowhere/gone', fileSize: 7 });
  expect(gone).toMatchObject({ base64: undefined, mimeType: 'image/jpeg', fileSize: 7 });
});
