import { File, Paths } from 'expo-file-system';

import { ApkInstaller } from '@modules/apk-installer';

interface Download {
  signal: AbortSignal;
  /** From 0 to 1; `null` where the server doesn't tell the size. */
  onProgress: (fraction: number | null) => void;
}

/** Whether the app can install its own updates. */
export const installsUpdates = true;

/** Downloads an app package whole, or fails. Gives its plain path. */
export async function downloadPackage(
  url: string,
  name: string,
  { signal, onProgress }: Download,
): Promise<string> {
  const file = await File.downloadFileAsync(url, new File(Paths.document, name), {
    idempotent: true,
    signal,
    onProgress: ({ bytesWritten, totalBytes }) =>
      onProgress(totalBytes > 0 ? bytesWritten / totalBytes : null),
  });
  return file.uri.replace('file://', '');
}

export async function installPackage(path: string): Promise<void> {
  if (!ApkInstaller) throw new Error('ApkInstaller module not available');
  await ApkInstaller.installApk(path);
}
