import { Directory, File, Paths } from 'expo-file-system';

import { fileIn } from './files';

export interface DownloadOptions {
  headers?: Record<string, string>;
  signal: AbortSignal;
  /** From 0 to 1; `null` where the server doesn't tell the size. */
  onProgress: (fraction: number | null) => void;
}

/** Writes a file from the network straight to the disk, or fails: after a minute without a byte, too. */
export async function download(
  url: string,
  file: File,
  { headers, signal, onProgress }: Partial<DownloadOptions> = {},
): Promise<File> {
  const task = File.createDownloadTask(addressForAndroid(url), file, {
    headers,
    signal,
    onProgress: ({ bytesWritten, totalBytes }) =>
      onProgress?.(totalBytes > 0 ? bytesWritten / totalBytes : null),
  });
  // Once it is cancelled, the device may never answer.
  const cancelled = new Promise<null>((resolve) => signal?.addEventListener('abort', () => resolve(null)));
  const written = await Promise.race([task.downloadAsync(), cancelled]);
  if (!written) throw new Error('The download was cancelled');
  return written;
}

/** Servers and libraries leave some signs in addresses that Android refuses there, such as "[" and "|". */
function addressForAndroid(url: string): string {
  const { origin, pathname, search } = new URL(url);
  return origin + (pathname + search).replace(/[[\]|^`{}\\]|%(?![\da-f]{2})/gi, encodeURIComponent);
}

/** Downloads a file to hand it over, and keeps it until the next one comes. The address is that of a good answer. */
export async function downloadOnce(
  url: string,
  name: string,
  options: DownloadOptions,
): Promise<{ status: number; uri: string }> {
  const folder = new Directory(Paths.cache, 'downloads');
  if (folder.exists) folder.delete();
  folder.create({ intermediates: true });
  try {
    const { uri } = await download(url, fileIn(folder, name), options);
    return { status: 200, uri };
  } catch (error) {
    // The device tells a refusal only in these words.
    const [, status] = /\bHTTP (\d{3})\b/.exec(String(error)) ?? [];
    if (status) return { status: Number(status), uri: '' };
    throw error;
  }
}
