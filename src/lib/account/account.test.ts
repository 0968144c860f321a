import { t } from '@/i18n';
import { errorText } from '@/lib/http';
import { refresh } from '@/lib/session';

import { phoneFetch } from '../../../server/phone';
import { createSandbox, type Sandbox } from '../../../server/sandbox';
import { changePassword, fetchAccountStatus } from './client';
import { signInMethod } from './signInMethod';

let sandbox: Sandbox;

beforeEach(async () => {
  sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000001');
  await refresh();
});

test('only a plain no of the server means that there is no password', async () => {
  expect((await fetchAccountStatus()).has_password).toBe(false);
  sandbox.fault({ path: '/api/auth/account-status', body: { phone: null } });
  expect(await fetchAccountStatus()).toEqual({ phone: '', has_password: true, has_wechat: false });
});

test.each([
  ['the reason that the server gives', undefined, 'The current password is wrong'],
  ['that no answer came', { drop: true }, 'Unable to reach the server'],
  ['what failed, where there is nothing else to say', { status: 500, body: 'Oops' }, 'Change failed'],
])('a refused change tells %s', async (_, fault, words) => {
  if (fault) sandbox.fault({ path: '/api/auth/change-password', ...fault });
  const error = await changePassword('not-it', 'new-password').catch((reason: unknown) => reason);
  expect(errorText(t, error, t('dom_safety.pwd.change_failed'))).toBe(words);
});

test.each([
  ['apple_000821', 'profile.info_signin_apple'],
  ['wx_1', 'profile.info_signin_wechat'],
  ['13800000001', 'profile.info_signin_phone'],
  ['1380000000', 'profile.info_signin_email'],
  ['', 'profile.info_signin_email'],
])('the user name %j tells the way of signing in', (username, method) => {
  expect(signInMethod(username)).toBe(method);
});
