import type { TextKey } from '@/i18n';

/** How people with a user name of this form sign in. */
export function signInMethod(username: string): TextKey {
  if (username.startsWith('apple_')) return 'profile.info_signin_apple';
  if (username.startsWith('wx_')) return 'profile.info_signin_wechat';
  return /^1\d{10}$/.test(username) ? 'profile.info_signin_phone' : 'profile.info_signin_email';
}
