import { explainPermissionPurpose } from '@/lib/permission';
import { readBase64 } from '@/platform/files';
import { compressPhoto } from '@/platform/photo';
import { askForPhotos, openGallery, type PickedImage } from '@/platform/pickers';

/** A photo as it was taken or chosen. */
export interface RawPhoto {
  uri: string;
  width?: number;
  height?: number;
  base64?: string | null;
  mimeType?: string;
  fileSize?: number;
}

export interface CompressedPhoto {
  uri: string;
  /** Missing where the file can't be read. */
  base64?: string;
  mimeType: string;
  fileSize?: number;
  width: number;
  height: number;
}

const bytesIn = (base64: string) => Math.round(base64.length * 0.75);

/** A JPEG small enough to send, or the photo as it is where the device can't make one. Never fails. */
export async function compressPickedPhoto(photo: RawPhoto): Promise<CompressedPhoto> {
  try {
    const jpeg = await compressPhoto(photo.uri);
    return { ...jpeg, mimeType: 'image/jpeg', fileSize: bytesIn(jpeg.base64) };
  } catch {
    const base64 = photo.base64 || (await readBase64(photo.uri).catch(() => undefined));
    return {
      uri: photo.uri,
      base64,
      mimeType: photo.mimeType || 'image/jpeg',
      fileSize: base64 ? bytesIn(base64) : photo.fileSize,
      width: photo.width ?? 2048,
      height: photo.height ?? 2048,
    };
  }
}

/** One picture from the gallery. Null where the person doesn't allow it, or changes their mind. */
export async function chooseFromGallery(): Promise<PickedImage | null> {
  const mayRead = (await explainPermissionPurpose('photo_read')) && (await askForPhotos());
  return mayRead ? openGallery() : null;
}
