import { saveImage } from './gallery';
import { deleteFile, writeCacheFile } from './files';

/** Puts a picture from the web into the phone's album. It is loaded without the session. */
export async function savePicture(url: string): Promise<void> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`The picture is missing (${answer.status})`);
  const file = await writeCacheFile(`poster-${Date.now()}.png`, new Uint8Array(await answer.arrayBuffer()));
  try {
    await saveImage(file);
  } finally {
    void deleteFile(file).catch(() => undefined);
  }
}
