import { record, requestJson, send, text } from '@/lib/http';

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

export const saveNickname = (display_name: string) =>
  send('/api/auth/profile', { method: 'PUT', body: { display_name } });

export const changePassword = (old_password: string, new_password: string) =>
  send('/api/auth/change-password', { body: { old_password, new_password } });

export const changePhone = (new_phone: string, new_code: string) =>
  send('/api/auth/change-phone', { body: { new_phone, new_code } });

export const unbindWeChat = () => send('/api/auth/unbind-wechat', { method: 'POST' });

export const deleteAccount = (proof: { password: string } | { identityToken: string }) =>
  send('/api/auth/account', { method: 'DELETE', body: proof });
