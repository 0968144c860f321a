import { t } from '@/i18n';

interface Failure {
  title: string;
  message: string;
}

/** What to tell the person whose update failed. */
export function explainFailure(error: unknown): Failure {
  // The system's words for it, whichever step they come from.
  if (/ENOSPC|No space left/.test(String(error))) {
    return { title: t('dom_comp.update_failed_title'), message: t('dom_comp.update_no_room') };
  }
  switch (codeOf(error)) {
    // Whoever was sent a stranger's package must not be advised to remove the app for it.
    case 'ERR_FOREIGN_PACKAGE':
      return { title: t('dom_comp.update_failed_install_title'), message: t('dom_comp.update_foreign') };
    case 'ERR_INSTALLER_NOT_OPENED':
      return {
        title: t('dom_comp.update_failed_install_title'),
        message: t('dom_comp.update_failed_install_body', { msg: t('dom_comp.update_installer_not_opened') }),
      };
    // Only a build without the installer fails without a code.
    case undefined:
      return failedDownload(error instanceof Error ? error.message : String(error));
    default:
      return failedDownload(t('dom_comp.update_incomplete'));
  }
}

const codeOf = (error: unknown) => (error instanceof Error && 'code' in error ? error.code : undefined);

const failedDownload = (msg: string): Failure => ({
  title: t('dom_comp.update_failed_title'),
  message: t('dom_comp.update_failed_download_body', { msg }),
});
