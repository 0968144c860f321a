import { Asset } from 'expo-media-library';

import { saveImageToGallery } from './gallery';

jest.mock('expo-media-library', () => ({ Asset: { create: jest.fn() }, requestPermissionsAsync: jest.fn() }));

test('a picture is saved, or said not to be', async () => {
  expect(await saveImageToGallery('file:///shot.jpg')).toBe('saved');
  expect(Asset.create).toHaveBeenCalledWith('file:///shot.jpg');
  jest.mocked(Asset.create).mockRejectedValueOnce(new Error('No room'));
  expect(await saveImageToGallery('file:///shot.jpg')).toBe('failed');
});
