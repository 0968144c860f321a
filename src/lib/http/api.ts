import { currentLanguage } from '@/i18n';
import { appBuild, appVersion } from '@/platform/app';
import { apiBase } from '@/platform/server';

import { readClock } from './clock';
import { RequestError, unauthorized } from './refusal';
import { ensureTokenLoaded, getCachedToken } from './token';

export interface ApiOptions extends RequestInit {
  headers?: Record<string, string>;
  /** Hands a 401 to the caller like any other answer, without a look at the session. */
  allowUnauthorized?: boolean;
}

let isStillSignedIn = async () => false;

/** A 401 can mean that the session has ended, or only that a password was wrong. The session tells which. */
export const answerUnauthorized = (ask: typeof isStillSignedIn) => void (isStillSignedIn = ask);

const base = apiBase.replace(/\/$/, '');
const rooted = (path: string) => (path.startsWith('/') ? path : `/${path}`);

export const apiUrl = (path: string) => base + rooted(path);

export function appClientHeaders(): Record<string, string> {
  return {
    ...(appVersion && { 'X-App-Version': appVersion }),
    ...(appBuild !== undefined && { 'X-App-Build': String(appBuild) }),
    'X-App-Platform': 'android',
    'X-App-Client': 'mobile',
    'Accept-Language': currentLanguage(),
  };
}

/** For uploads, which the device sends by itself. */
export async function authHeaders(): Promise<Record<string, string>> {
  const token = await ensureTokenLoaded();
  return token ? { Authorization: `Bearer ${token}` } : {};
}

/** The session belongs to the API server alone, whatever address a record names. */
export function isApiAddress(url: string): boolean {
  try {
    return new URL(url).origin === new URL(base).origin;
  } catch {
    return false;
  }
}

/** Lets an answer pass, unless it says that the session has ended. */
export async function whileSignedIn(response: Response): Promise<Response> {
  if (response.status !== 401 || (await isStillSignedIn())) return response;
  throw new RequestError(unauthorized, { status: 401 });
}

/** Sends a request as this app and this person, and gives the answer unread. */
export async function apiFetch(url: string, options: ApiOptions = {}): Promise<Response> {
  const { allowUnauthorized, ...request } = options;
  if (!isApiAddress(url)) return answered(fetch(url, { ...request, credentials: 'omit' }));

  const own = request.headers ?? {};
  const signed = 'Authorization' in own || 'authorization' in own;
  const headers = { ...appClientHeaders(), ...(signed ? {} : await authHeaders()), ...own };
  const settings: RequestInit = { credentials: 'include', cache: 'no-store' };
  const response = await answered(fetch(url, { ...settings, ...request, headers }));
  readClock(response);
  return allowUnauthorized ? response : whileSignedIn(response);
}

/** Gives a failure on the way the same type as a refusal, with status 0. */
export async function answered<Answer>(answer: Promise<Answer>): Promise<Answer> {
  try {
    return await answer;
  } catch (error) {
    throw new RequestError(error instanceof Error ? error.message : String(error), { status: 0 });
  }
}

/** The address of a socket. Await `ensureTokenLoaded` first, and never log the address: it carries the token. */
export const wsUrl = (path: string) => withToken(apiUrl(path).replace(/^http/, 'ws'));

/**
 * The address of a file for a player, a viewer or a page. A record names it by a whole address, or by a path on the API
 * server. Never log it: it may carry the token.
 */
export function fileUrl(url: string): string {
  const address = /^(https?|blob|data|file|content):/.test(url) ? url : apiUrl(url);
  return isApiAddress(address) ? withToken(address) : address;
}

function withToken(url: string): string {
  const token = getCachedToken();
  return token ? `${url}${url.includes('?') ? '&' : '?'}token=${encodeURIComponent(token)}` : url;
}
