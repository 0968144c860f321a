import { File, Paths } from 'expo-file-system';

import { download } from './download';
import { saveImage } from './gallery';

/** Puts a picture from the web into the phone's album, and gives true. It is loaded without the session. */
export async function savePicture(url: string): Promise<boolean> {
  const file = new File(Paths.cache, `poster-${Date.now()}.png`);
  try {
    await download(url, file);
    await saveImage(file.uri);
    return true;
  } finally {
    if (file.exists) file.delete();
  }
}
