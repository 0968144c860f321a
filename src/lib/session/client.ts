import { t, type TextKey } from '@/i18n';
import {
  ask,
  ensureTokenLoaded,
  errorText,
  expectJson,
  expectOk,
  readMs,
  record,
  requestJson,
  setApiToken,
  text,
} from '@/lib/http';

export interface AuthStatus {
  authenticated: boolean;
  user_id: string;
  /** Its form tells how the person signs in: "apple_…", "wx_…", a mobile number, else an e-mail-like name. */
  username: string;
  display_name: string;
  role: string;
  /** The name that real-name verification confirmed, if any. */
  real_name: string;
}

export interface AuthConfig {
  sms_enabled: boolean;
  wechat_enabled: boolean;
  registration_enabled: boolean;
}

/** `error` is a text ready to show. */
export type AuthResult = { ok: true } | { ok: false; error: string };

const startUpPatience = 15_000;
const signOutPatience = 5_000;

/** The server's record of who is signed in; fails where the server gives none. */
export async function requestAuthStatus(): Promise<AuthStatus> {
  const status = await askStatus('include');
  if (status.authenticated || !(await ensureTokenLoaded())) return status;
  // A cookie left from an ended session can hide a token that is still good.
  const byToken = await askStatus('omit');
  return byToken.authenticated ? byToken : status;
}

async function askStatus(credentials: RequestCredentials): Promise<AuthStatus> {
  const answer = record(
    await requestJson('/api/auth/status', {
      credentials,
      waitMs: startUpPatience,
      allowUnauthorized: true,
    }),
  );
  // Only a plain "no" ends a session.
  if (typeof answer.authenticated !== 'boolean') throw new Error('The server does not tell who is signed in');
  return {
    authenticated: answer.authenticated,
    user_id: text(answer.user_id),
    username: text(answer.username),
    display_name: text(answer.display_name),
    role: text(answer.role),
    real_name: text(answer.real_name),
  };
}

export const fetchAuthStatus = (): Promise<AuthStatus | null> => requestAuthStatus().catch(() => null);

export async function fetchAuthConfig(): Promise<AuthConfig> {
  const request = requestJson('/api/auth/config', { waitMs: startUpPatience, allowUnauthorized: true });
  const answer = record(await request.catch(() => null));
  return {
    sms_enabled: Boolean(answer.sms_enabled),
    wechat_enabled: Boolean(answer.wechat_enabled),
    registration_enabled: Boolean(answer.registration_enabled),
  };
}

export const smsSendCode = (phone: string) =>
  attempt('dom_core.auth.send_code_failed', () => post('/api/auth/sms/send-code', { phone }, expectOk));

export const smsLogin = (phone: string, code: string) =>
  signIn('dom_core.auth.sms_login_failed', '/api/auth/sms/login', { phone, code });

export const register = (username: string, password: string) =>
  signIn('common.registration_failed', '/api/auth/register', { username, password });

/** `temporaryToken` stands for the person until the phone is bound. */
export const bindPhone = (phone: string, code: string, temporaryToken: string) =>
  signIn(
    'dom_core.auth.bind_phone_failed',
    '/api/auth/bind-phone',
    { phone, code },
    { Authorization: `Bearer ${temporaryToken}` },
  );

export const appleLogin = (identityToken: string) =>
  attempt('auth.appleFailed', async () => {
    const token = await post('/api/auth/apple', { identityToken }, async (response) => {
      const body = record(await expectJson(response));
      return extractTokenFromResponse(response) ?? (text(body.token) || null);
    });
    await keepToken(token);
  });

/** Ends the session on the server. True when the server has answered, so that nothing of it is left there. */
export async function endServerSession(token: string | null): Promise<boolean> {
  const headers: Record<string, string> = token ? { Authorization: `Bearer ${token}` } : {};
  const request = { method: 'POST', headers, allowUnauthorized: true, waitMs: signOutPatience };
  return ask('/api/auth/logout', request, async ({ ok, status }) => ok || status === 401).catch(() => false);
}

const signIn = (failed: TextKey, path: string, body: object, headers?: Record<string, string>) =>
  attempt(failed, async () => {
    const response = await post(path, body, expectOk, headers);
    await keepToken(extractTokenFromResponse(response));
  });

async function attempt(failed: TextKey, action: () => Promise<unknown>): Promise<AuthResult> {
  try {
    await action();
    return { ok: true };
  } catch (error) {
    return { ok: false, error: errorText(t, error, t(failed)) };
  }
}

const post = <Answer>(
  path: string,
  body: object,
  read: (response: Response) => Promise<Answer>,
  headers?: Record<string, string>,
) => ask(path, { body, headers, waitMs: readMs, allowUnauthorized: true }, read);

/** On a phone whose secure store fails, the session lasts until the app ends. */
const keepToken = (token: string | null) => setApiToken(token).catch(() => undefined);

/** The session token out of the sign-in cookie. Browsers keep that cookie to themselves and send it by themselves. */
export function extractTokenFromResponse(response: Response): string | null {
  const cookies = response.headers.get('set-cookie') ?? '';
  const value = /(?:^|[,;]\s*)qv_token=([^;,\s]+)/.exec(cookies)?.[1];
  return value ? decodeURIComponent(value) : null;
}
