import { compressPhoto } from '@/platform/photo';
import { askForPhotos, openGallery, type PickedImage } from '@/platform/pickers';

import { pickEvidence } from './evidence';

jest.mock('@/platform/photo', () => ({ compressPhoto: jest.fn() }));
jest.mock('@/platform/pickers', () => ({ askForPhotos: jest.fn(async () => true), openGallery: jest.fn() }));

const megabyte = 1_048_576;

/** What encoding it anew gives, at the first and the second size. */
function choosePhoto(...bytes: number[]) {
  jest.mocked(openGallery).mockResolvedValue({ uri: 'original', width: 1, height: 1 } as PickedImage);
  for (const size of bytes) {
    const base64 = 'a'.repeat(Math.ceil(size / 0.75));
    jest.mocked(compressPhoto).mockResolvedValueOnce({ uri: 'small', base64, width: 1, height: 1 });
  }
}

test.each([
  ['of just a megabyte', [megabyte], { uri: 'small' }],
  ['that is small enough at the second size', [megabyte + 1, 500_000], { uri: 'small' }],
  ['that stays too large', [megabyte + 1, megabyte + 1], 'dom_safety.report.image_too_large'],
  ['without data', [0], 'dom_safety.report.read_image_failed'],
])('a photo %s', async (_, bytes, result) => {
  choosePhoto(...bytes);
  const picked = await pickEvidence('gallery');
  if (typeof result === 'string') expect(picked).toBe(result);
  else expect(picked).toMatchObject(result);
});

test('no permission is told, a change of mind is not', async () => {
  jest.mocked(askForPhotos).mockResolvedValueOnce(false);
  expect(await pickEvidence('gallery')).toBe('dom_safety.report.no_photo_permission');
  jest.mocked(openGallery).mockResolvedValue(null);
  expect(await pickEvidence('gallery')).toBeNull();
});
