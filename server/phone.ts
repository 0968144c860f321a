import { openSession, sessionCookie } from './auth';
import type { Sandbox } from './sandbox';

/**
 * A phone's way to the sandbox inside one process: it keeps the server's cookies, as phones do. With a user name,
 * that person is signed in already.
 */
export function phoneFetch(sandbox: Sandbox, username?: string): typeof fetch {
  const cookies = new Map<string, string>();
  if (username) cookies.set(sessionCookie, encodeURIComponent(openSession(sandbox.world, username)));

  return async (input, init = {}) => {
    const request = new Request(input, init);
    if (init.credentials !== 'omit') {
      request.headers.set('cookie', [...cookies].map(([name, value]) => `${name}=${value}`).join('; '));
    }
    const response = await sandbox.fetch(request);
    for (const cookie of response.headers.getSetCookie()) {
      const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(cookie) ?? [];
      if (value) cookies.set(name, value);
      else cookies.delete(name);
    }
    return response;
  };
}
