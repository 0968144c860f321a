import type { DownloadOptions } from './download';

export type { DownloadOptions };

let last = '';

/** Browsers keep large files on the disk by themselves. */
export async function downloadOnce(
  url: string,
  _name: string,
  { headers, signal }: DownloadOptions,
): Promise<{ status: number; uri: string }> {
  const response = await fetch(url, { headers, signal, credentials: 'include', cache: 'no-store' });
  if (!response.ok) return { status: response.status, uri: '' };
  URL.revokeObjectURL(last);
  last = URL.createObjectURL(await response.blob());
  return { status: response.status, uri: last };
}
