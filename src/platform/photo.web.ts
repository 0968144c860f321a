import { readBase64 } from './files';
import type { JpegLimits, JpegPhoto } from './photo';

export type { JpegLimits, JpegPhoto };

export async function compressPhoto(
  uri: string,
  { longEdge = 2048, quality = 0.8 }: JpegLimits = {},
): Promise<JpegPhoto> {
  const picture = new Image();
  picture.src = uri;
  await picture.decode();
  const scale = Math.min(1, longEdge / Math.max(picture.naturalWidth, picture.naturalHeight));

  const canvas = document.createElement('canvas');
  canvas.width = Math.round(picture.naturalWidth * scale);
  canvas.height = Math.round(picture.naturalHeight * scale);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('The picture could not be drawn');
  // JPEGs show black where a picture is transparent.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);

  const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
  if (!jpeg) throw new Error('The picture could not be encoded');
  const jpegUri = URL.createObjectURL(jpeg);
  return { uri: jpegUri, base64: await readBase64(jpegUri), width: canvas.width, height: canvas.height };
}
