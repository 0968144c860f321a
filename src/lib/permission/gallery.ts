import { saveImage } from '@/platform/gallery';

/** Saves a picture file to the photo library. Callers word the result. */
export const saveImageToGallery = (uri: string): Promise<'saved' | 'failed'> =>
  saveImage(uri).then(
    () => 'saved',
    () => 'failed',
  );
