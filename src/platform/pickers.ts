import { getDocumentAsync, type DocumentPickerOptions } from 'expo-document-picker';
import {
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';

export type { DocumentPickerOptions, DocumentPickerResult } from 'expo-document-picker';
export type { ImagePickerAsset as PickedImage } from 'expo-image-picker';

/* In browsers these open the file dialog. */

/**
 * Gives the documents as other apps lend them; `keepDocument` makes them the app's own. The picker itself would hold
 * up the whole screen until it has copied them, or in browsers read them.
 */
export const openDocumentPicker = (options?: DocumentPickerOptions) =>
  getDocumentAsync({ copyToCacheDirectory: false, base64: false, ...options });

export const askForPhotos = async () => (await requestMediaLibraryPermissionsAsync()).granted;

/** One picture from the gallery, or null where the person changed their mind. */
export async function openGallery() {
  const { assets } = await launchImageLibraryAsync({ mediaTypes: 'images', quality: 0.8 });
  return assets?.[0] ?? null;
}

export const askForCameraApp = async () => (await requestCameraPermissionsAsync()).granted;

/** One picture from the phone's own camera app, or null where the person changed their mind. */
export async function openCameraApp() {
  const { assets } = await launchCameraAsync({ mediaTypes: 'images', quality: 0.8 });
  return assets?.[0] ?? null;
}
