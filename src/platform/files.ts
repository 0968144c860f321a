import { Directory, File, Paths } from 'expo-file-system';

/** The whole content of a file of this device, as messages carry it. */
export async function readBase64(uri: string): Promise<string> {
  if (!/^(file|content):\/\//.test(uri)) throw new Error('This is no file of the device');
  return new File(uri).base64();
}

/** A file in a folder. The library leaves "[", "]" and "|" in an address as they are, and Android refuses them. */
export const fileIn = (folder: Directory, name: string): File =>
  new File(`${folder.uri}/${encodeURIComponent(name)}`);

export async function deleteFile(uri: string): Promise<void> {
  new File(uri).delete();
}

/*
 * Files in the device's cache folder. The system may clear them away at any time.
 * A path names a file, or a folder and a file, as in "clips/1.mp3".
 */

/** Gives the new file's address. */
export async function writeCacheFile(path: string, content: Uint8Array | string): Promise<string> {
  const file = new File(Paths.cache, path);
  file.parentDirectory.create({ intermediates: true, idempotent: true });
  file.write(content);
  return file.uri;
}

/** The file's address, or null where it is gone. */
export async function findCacheFile(path: string): Promise<string | null> {
  const file = new File(Paths.cache, path);
  return file.exists ? file.uri : null;
}

export const readCacheText = async (path: string): Promise<string> => new File(Paths.cache, path).text();

export async function deleteCacheFile(path: string): Promise<void> {
  new File(Paths.cache, path).delete();
}

/** Deletes whatever lies there, also what cameras, recorders and pickers have left. */
export async function clearCacheFiles(): Promise<void> {
  for (const entry of new Directory(Paths.cache).list()) {
    try {
      entry.delete();
    } catch (error) {
      console.warn(`${entry.uri} stays`, error);
    }
  }
}
