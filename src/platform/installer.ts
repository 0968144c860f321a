import { ApkInstaller } from '@modules/apk-installer';
import { File, Paths } from 'expo-file-system';
import { AppState } from 'react-native';

import { download, type DownloadOptions } from './download';

export interface Installer {
  /** Downloads an app package whole, or fails. Gives its plain path. */
  download(url: string, name: string, options: DownloadOptions): Promise<string>;
  /** Hands a package to the system, once it is surely this app's own. */
  install(path: string): Promise<void>;
}

/** Missing where the app can't install its own updates. */
export const installer: Installer | null = {
  async download(url, name, options) {
    const file = new File(Paths.document, name);
    try {
      await download(url, file, options);
    } catch (error) {
      // Half a package is of no use, and might fill the phone.
      if (file.exists) file.delete();
      throw error;
    }
    return file.uri.replace(/^file:\/*/, '/');
  },

  async install(path) {
    if (!ApkInstaller) throw new Error('ApkInstaller module not available');
    await untilInFront();
    await ApkInstaller.installApk(path);
  },
};

/** Android opens nothing for an app in the background, and doesn't say so. */
function untilInFront(): Promise<void> {
  return new Promise((resolve) => {
    if (AppState.currentState === 'active') return resolve();
    const subscription = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      subscription.remove();
      resolve();
    });
  });
}
