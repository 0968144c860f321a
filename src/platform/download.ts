import { Directory, File, Paths } from 'expo-file-system';

export interface DownloadOptions {
  headers?: Record<string, string>;
  signal: AbortSignal;
  /** From 0 to 1; `null` where the server doesn't tell the size. */
  onProgress: (fraction: number | null) => void;
}

/** Writes a file from the network straight to the disk, or fails. */
export const download = (
  url: string,
  file: File,
  { onProgress, ...options }: DownloadOptions,
): Promise<File> =>
  File.downloadFileAsync(url, file, {
    ...options,
    idempotent: true,
    onProgress: ({ bytesWritten, totalBytes }) =>
      onProgress(totalBytes > 0 ? bytesWritten / totalBytes : null),
  });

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
    const { uri } = await download(url, new File(folder, name), options);
    return { status: 200, uri };
  } catch (error) {
    // The device tells a refusal only in these words.
    const [, status] = /response has status: (\d+)/.exec(String(error)) ?? [];
    if (status) return { status: Number(status), uri: '' };
    throw error;
  }
}
