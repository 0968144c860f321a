import type { TextKey } from '@/i18n';
import { explainPermissionPurpose } from '@/lib/permission';
import { compressPhoto } from '@/platform/photo';
import { askForCameraApp, askForPhotos, openCameraApp, openGallery } from '@/platform/pickers';

export interface Evidence {
  uri: string;
  base64: string;
}

/** In bytes. */
const largest = 1_048_576;
/** In pixels. What is still too large at the first is tried at the next. */
const longEdges = [2048, 1280];

const sources = {
  camera: { purpose: 'camera', ask: askForCameraApp, open: openCameraApp },
  gallery: { purpose: 'photo_read', ask: askForPhotos, open: openGallery },
} as const;

/** A picture small enough to send, what went wrong, or null where the person changed their mind. */
export async function pickEvidence(from: 'camera' | 'gallery'): Promise<Evidence | TextKey | null> {
  const { purpose, ask, open } = sources[from];
  if (!(await explainPermissionPurpose(purpose))) return null;
  try {
    if (!(await ask())) return 'dom_safety.report.no_photo_permission';
    const picture = await open();
    return picture && (await shrink(picture.uri));
  } catch (error) {
    console.error('pick evidence error', error);
    return 'dom_safety.report.pick_image_failed';
  }
}

async function shrink(uri: string): Promise<Evidence | TextKey> {
  for (const longEdge of longEdges) {
    const photo = await compressPhoto(uri, { longEdge, quality: 0.7 }).catch(() => null);
    if (!photo?.base64) return 'dom_safety.report.read_image_failed';
    if (decodedBase64Bytes(photo.base64) <= largest) return { uri: photo.uri, base64: photo.base64 };
  }
  return 'dom_safety.report.image_too_large';
}

const decodedBase64Bytes = (base64: string) => Math.floor(base64.length * 0.75);
