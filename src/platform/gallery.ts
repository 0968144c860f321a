import { Platform } from 'react-native';

/** Writes a picture file into the device's photo library; fails where the device refuses it. */
export async function saveImage(fileUri: string): Promise<void> {
  const { Asset, requestPermissionsAsync } = await import('expo-media-library');
  // Since Android 11 an app may add pictures of its own without being allowed to.
  if (Number(Platform.Version) < 30) await requestPermissionsAsync(true);
  await Asset.create(fileUri);
}
