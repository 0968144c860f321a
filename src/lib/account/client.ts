import type { Translate } from '@/i18n';
import { apiFetch, apiUrl, errorText, expectOk, record, requestJson, RequestError, text } from '@/lib/http';

/** How a person can prove to be who they are. */
export interface AccountSecurityStatus {
  /** Empty where none is bound. */
  phone: string;
  has_password: boolean;
  has_wechat: boolean;
}

export async function fetchAccountStatus(): Promise<AccountSecurityStatus> {
  const status = record(await requestJson('/api/auth/account-status'));
  return {
    phone: text(status.phone),
    // Only a plain no lets anyone go without their password.
    has_password: status.has_password !== false,
    has_wechat: status.has_wechat === true,
  };
}

export const saveNickname = (display_name: string) => send('PUT', '/api/auth/profile', { display_name });

export const changePassword = (old_password: string, new_password: string) =>
  send('POST', '/api/auth/change-password', { old_password, new_password });

export const changePhone = (new_phone: string, new_code: string) =>
  send('POST', '/api/auth/change-phone', { new_phone, new_code });

export const unbindWeChat = () => send('POST', '/api/auth/unbind-wechat');

export const deleteAccount = (proof: { password: string } | { identityToken: string }) =>
  send('DELETE', '/api/auth/account', proof);

/** Whatever a good answer holds is left unread. A 401 can have a reason here, such as a wrong password. */
async function send(method: string, path: string, body?: object): Promise<void> {
  const content = body && { headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) };
  await expectOk(await apiFetch(apiUrl(path), { method, allowUnauthorized: true, ...content }));
}

/** Without a reason of the server's own, a 401 means that the session has ended. */
export function accountErrorText(t: Translate, error: unknown, fallback: string): string {
  const hasEnded = error instanceof RequestError && error.status === 401;
  return errorText(t, error, hasEnded ? t('common.login_expired') : fallback);
}
