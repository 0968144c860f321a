import { useEffect } from 'react';

import { onUserChange } from '@/lib/session';
import { createStore } from '@/lib/store';
import { appVersion } from '@/platform/app';

import { fetchAppVersion, type AppVersionInfo } from './client';
import { compareVersions } from './compareVersions';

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

/** Takes the offer: downloads the package and hands it to the system. */
async function handleUpdate(): Promise<void> {
  const { updateInfo, downloading } = versionCheck.get();
  if (!updateInfo?.download_url || downloading) return;
  download = new AbortController();
  const { signal } = download;
  change({ downloading: true, downloadProgress: 0 });

  const { installUpdate } = await import('./install');
  const installed = await installUpdate(updateInfo, signal, (downloadProgress) =>
    change({ downloadProgress }),
  );
  if (signal.aborted) return;
  change(installed ? atRest : { downloading: false, downloadProgress: 0 });
}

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
