import { openSession, sessionCookie } from './auth';
import { createSandbox, type Sandbox } from './sandbox';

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

/** For tests that change much: each has a sandbox of its own, and `fetch` tells what this person's phone asked it. */
export function phoneForEachTest(username: string) {
  const phone = {
    sandbox: createSandbox(),
    fetch: jest.fn<ReturnType<typeof fetch>, Parameters<typeof fetch>>(),
  };
  global.fetch = phone.fetch;
  beforeEach(() => {
    phone.sandbox = createSandbox();
    phone.fetch.mockReset().mockImplementation(phoneFetch(phone.sandbox, username));
  });
  return phone;
}
