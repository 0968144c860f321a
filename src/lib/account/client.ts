import { apiFetch, apiUrl, expectOk, record, requestJson, text } from '@/lib/http';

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

/** Whatever a good answer holds is left unread. */
async function send(method: string, path: string, body?: object): Promise<void> {
  const content = body && { headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) };
  await expectOk(await apiFetch(apiUrl(path), { method, ...content }));
}
