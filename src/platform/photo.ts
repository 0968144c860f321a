import { Device } from '@modules/device';
import {
  ImageManipulator,
  SaveFormat,
  type ImageManipulatorContext,
  type ImageRef,
} from 'expo-image-manipulator';

import { readBase64 } from './files';

export interface JpegPhoto {
  uri: string;
  base64: string;
  width: number;
  height: number;
}

export interface JpegLimits {
  /** In pixels. Smaller pictures keep their size. */
  longEdge?: number;
  /** From 0 to 1. */
  quality?: number;
}

/** Encodes a picture anew, small enough to send. Fails where the device can't read it. */
export async function compressPhoto(
  uri: string,
  { longEdge = 2048, quality = 0.8 }: JpegLimits = {},
): Promise<JpegPhoto> {
  const original = await render(ImageManipulator.manipulate(uri));
  const { width, height } = original;
  const scale = longEdge / Math.max(width, height);
  const image =
    scale < 1
      ? await render(
          ImageManipulator.manipulate(original).resize({
            width: Math.round(width * scale),
            height: Math.round(height * scale),
          }),
        )
      : original;
  const jpeg = await save(image, quality);
  if (image !== original) image.release();
  original.release();
  return jpeg;
}

async function save(image: ImageRef, quality: number): Promise<JpegPhoto> {
  const { width, height } = image;
  // The library would show black where a picture is transparent.
  const onWhite = await Device?.saveOnWhite(image, Math.round(quality * 100));
  if (onWhite) return { uri: onWhite, base64: await readBase64(onWhite), width, height };
  const jpeg = await image.saveAsync({ format: SaveFormat.JPEG, compress: quality, base64: true });
  return { ...jpeg, base64: jpeg.base64 ?? '' };
}

/**
 * A photograph takes some 50 MB while it is open, too much to wait until memory is tidied up. What made an image
 * holds on to it as well, so both are let go.
 */
async function render(work: ImageManipulatorContext) {
  const image = await work.renderAsync();
  work.release();
  return image;
}
