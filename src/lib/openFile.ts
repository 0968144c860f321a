import { Linking } from 'react-native';

import { apiFetch, apiUrl, expectOk, isApiAddress } from '@/lib/http';
import { safeFileName } from '@/lib/upload';
import { writeCacheFile } from '@/platform/files';
import { shareFile } from '@/platform/share';

let isFetching = false;

/**
 * Opens a file that the tutor made or found. What lies on the API server is fetched with the session and handed
 * over as a file; any other web address opens outside, and never learns of the session. While a file is on its way,
 * impatient taps change nothing.
 */
export async function openFile(url: string, name: string): Promise<void> {
  const address = /^[a-z]+:/i.test(url) ? url : apiUrl(url);
  if (!/^https?:/i.test(address) || isFetching) return;
  if (!isApiAddress(address)) {
    await Linking.openURL(address);
    return;
  }
  isFetching = true;
  try {
    const response = await expectOk(await apiFetch(address));
    const content = new Uint8Array(await response.arrayBuffer());
    await shareFile(await writeCacheFile(`shared/${safeFileName(name)}`, content), name);
  } finally {
    isFetching = false;
  }
}
