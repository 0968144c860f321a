import { useEffect } from 'react';
import { Linking } from 'react-native';

import { dialog } from '@/lib/dialog';
import { onUserChange } from '@/lib/session';
import { createStore } from '@/lib/store';
import { appVersion } from '@/platform/app';
import { installer } from '@/platform/installer';

import { fetchAppVersion, type AppVersionInfo } from './client';
import { compareVersions } from './compareVersions';
import { explainFailure } from './failure';

interface VersionCheck {
  /** The offer: a version newer than this one. */
  updateInfo: AppVersionInfo | null;
  checking: boolean;
  /** The package is on its way, or being handed to the system. */
  downloading: boolean;
  /** From 0 to 1; `null` where the server doesn't tell how large the package is. */
  downloadProgress: number | null;
}

const atRest = { updateInfo: null, downloading: false, downloadProgress: 0 };
const versionCheck = createStore<VersionCheck>({ ...atRest, checking: true });
let download: AbortController | null = null;

const change = (changes: Partial<VersionCheck>) => versionCheck.set({ ...versionCheck.get(), ...changes });

/**
 * Asks the server for a newer version. One that is "found" is offered at once, in a dialog over the app; "none"
 * means that this is the newest, and "unknown" that the server could not tell. Never fails.
 */
export async function checkForUpdates(): Promise<'found' | 'none' | 'unknown'> {
  change({ checking: true });
  const info = await fetchAppVersion().catch(() => null);
  const isNewer = info !== null && compareVersions(info.version, appVersion || '0.0.0') > 0;
  if (isNewer && !versionCheck.get().downloading) change({ updateInfo: info });
  change({ checking: false });
  return isNewer ? 'found' : info ? 'none' : 'unknown';
}

/** Takes the offer. Browsers, which install nothing, only open the package's address. */
async function handleUpdate(): Promise<void> {
  const { updateInfo, downloading } = versionCheck.get();
  if (!updateInfo?.download_url || downloading) return;
  if (!installer) return void Linking.openURL(updateInfo.download_url);

  download = new AbortController();
  const { signal } = download;
  change({ downloading: true, downloadProgress: 0 });
  try {
    const path = await installer.download(updateInfo.download_url, packageName(updateInfo.version), {
      signal,
      onProgress: (downloadProgress) => change({ downloadProgress }),
    });
    if (signal.aborted) return;
    await installer.install(path);
    if (!signal.aborted) change(atRest);
  } catch (error) {
    if (signal.aborted) return;
    console.error('Update failed:', error);
    change({ downloading: false, downloadProgress: 0 });
    const { title, message } = explainFailure(error);
    await dialog.alert(message, { title });
  }
}

/** Nothing that a version may hold leads to another folder. */
const packageName = (version: string) => `kestavia-update-v${version.replace(/[^\w.-]/g, '_')}.apk`;

/** Puts the offer away until the next check, and ends its download. */
function dismiss(): void {
  download?.abort();
  change(atRest);
}

onUserChange(dismiss);

/** The offer of a newer version, looked for once when the host of this hook mounts. */
export function useVersionCheck() {
  useEffect(() => void checkForUpdates(), []);
  return { ...versionCheck.useValue(), handleUpdate, dismiss };
}
