import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { downloadPackage, installPackage } from '@/platform/installer';

import type { AppVersionInfo } from './client';

/** Gives whether the package reached the system's installer. A failure is told to the person. */
export async function installUpdate(
  { version, download_url }: AppVersionInfo,
  signal: AbortSignal,
  onProgress: (fraction: number | null) => void,
): Promise<boolean> {
  try {
    const path = await downloadPackage(download_url, packageName(version), { signal, onProgress });
    signal.throwIfAborted();
    await installPackage(path);
    return true;
  } catch (error) {
    if (!signal.aborted) {
      console.error('Update failed:', error);
      tellFailure(error);
    }
    return false;
  }
}

/** Nothing that a version may hold leads to another folder. */
const packageName = (version: string) => `kestavia-update-v${version.replace(/[^\w.-]/g, '_')}.apk`;

function tellFailure(error: unknown) {
  const code = error instanceof Error && 'code' in error ? error.code : undefined;
  if (code === 'ERR_FOREIGN_PACKAGE') {
    return void dialog.alert(t('dom_comp.update_foreign'), {
      title: t('dom_comp.update_failed_install_title'),
    });
  }
  if (code === 'ERR_NO_INSTALLER') {
    const msg = t('dom_comp.update_no_installer');
    return void dialog.alert(t('dom_comp.update_failed_install_body', { msg }), {
      title: t('dom_comp.update_failed_install_title'),
    });
  }
  // Only a build without the installer fails without a code.
  const msg = code ? t('dom_comp.update_incomplete') : String(error instanceof Error ? error.message : error);
  void dialog.alert(t('dom_comp.update_failed_download_body', { msg }), {
    title: t('dom_comp.update_failed_title'),
  });
}
