import { requireOptionalNativeModule } from 'expo';

interface ApkInstallerModule {
  /**
   * Hands the package in this file, named by its plain path, to the system's installer, which takes over from there. The
   * file is moved, so it is gone afterwards.
   * Rejects with the code ERR_BROKEN_PACKAGE, ERR_FOREIGN_PACKAGE (not this app, or signed by someone else) or
   * ERR_INSTALLER_NOT_OPENED.
   */
  installApk(path: string): Promise<void>;
}

/** Missing in builds without the module. */
export const ApkInstaller = requireOptionalNativeModule<ApkInstallerModule>('ApkInstaller');
