import { Linking } from 'react-native';

import type { Translate } from '@/i18n';
import { KEFU_URL, REPORTING_CENTRE_URL } from '@/lib/contacts';
import { dialog } from '@/lib/dialog';
import { copyText } from '@/platform/clipboard';

/** True when the device took the link. */
export const openWechatSupport = (): Promise<boolean> => succeeds(Linking.openURL(KEFU_URL));

/** For a browser to open, where the device didn't. */
export const copySupportLink = (): Promise<boolean> => succeeds(copyText(KEFU_URL));

export async function openReportingCentre(t: Translate): Promise<void> {
  if (await succeeds(Linking.openURL(REPORTING_CENTRE_URL))) return;
  const message = t('dom_biz.open_12377_failed', { address: REPORTING_CENTRE_URL });
  await dialog.alert(message, { title: t('dom_biz.notice_title') });
}

const succeeds = (action: Promise<unknown>) =>
  action.then(
    () => true,
    () => false,
  );
