import { Linking } from 'react-native';

import { apiFetch, apiUrl, expectOk, isApiAddress } from '@/lib/http';
import { safeFileName } from '@/lib/upload';
import { writeCacheFile } from '@/platform/files';
import { shareFile } from '@/platform/share';

/**
 * Opens a file that the tutor made or found. What lies on the API server is fetched with the session and handed
 * over as a file; any other web address opens outside, and never learns of the session.
 */
export async function openFile(url: string, name: string): Promise<void> {
  const address = url.startsWith('/') ? apiUrl(url) : url;
  if (!/^https?:/.test(address)) return;
  if (!isApiAddress(address)) {
    await Linking.openURL(address);
    return;
  }
  const response = await expectOk(await apiFetch(address));
  const content = new Uint8Array(await response.arrayBuffer());
  await shareFile(await writeCacheFile(`shared/${safeFileName(name)}`, content), name);
}
