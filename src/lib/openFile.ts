import { Linking } from 'react-native';

import {
  answered,
  apiUrl,
  appClientHeaders,
  authHeaders,
  expectOk,
  isApiAddress,
  whileSignedIn,
} from '@/lib/http';
import { onUserChange } from '@/lib/session';
import { createStore } from '@/lib/store';
import { safeFileName } from '@/lib/upload';
import { downloadOnce } from '@/platform/download';
import { shareFile } from '@/platform/share';

interface Opening {
  name: string;
  /** How much of it is here, from 0 to 1; `null` where that can't be told. */
  fraction: number | null;
  cancel: () => void;
}

/** The file that is on its way to this device. */
export const opening = createStore<Opening | null>(null);

onUserChange(() => opening.get()?.cancel());

/**
 * Opens a file that the tutor made or found, or that lies in a knowledge base. What is on the API server is downloaded
 * with the session and handed over as a file; any other web address opens outside, and never learns of the session.
 * While a file is on its way, impatient taps change nothing.
 */
export async function openFile(url: string, name: string): Promise<void> {
  const address = /^[a-z]+:/i.test(url) ? url : apiUrl(url);
  if (!/^https?:/i.test(address) || opening.get()) return;
  if (!isApiAddress(address)) {
    await Linking.openURL(address);
    return;
  }
  const patience = new AbortController();
  const { signal } = patience;
  const tell = (fraction: number | null) =>
    !signal.aborted && opening.set({ name, fraction, cancel: () => patience.abort() });
  tell(null);
  try {
    const headers = { ...appClientHeaders(), ...(await authHeaders()) };
    const file = downloadOnce(address, safeFileName(name), { headers, signal, onProgress: tell });
    const { status, uri } = await answered(file);
    await expectOk(await whileSignedIn(new Response(null, { status })));
    opening.set(null);
    await shareFile(uri, name);
  } catch (error) {
    if (!signal.aborted) throw error;
  } finally {
    opening.set(null);
  }
}
