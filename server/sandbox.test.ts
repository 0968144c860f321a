/*
 * Checks the assembled sandbox from outside, by handing requests to its `fetch` without opening a
 * port. The tests cover signing in and out, the sign-in check, the origins that may read answers,
 * and faults. A new sandbox before each test keeps sessions and faults from leaking into the next
 * one. Where a test needs a state that is hard to reach by request, it uses the sandbox's `world`
 * directly.
 */
import { openSession, SMS_CODE } from './auth';
import { createSandbox, type Sandbox } from './sandbox';

let sandbox: Sandbox;
beforeEach(() => {
  sandbox = createSandbox();
});

const ask = (path: string, headers?: HeadersInit) =>
  sandbox.fetch(new Request(`http://sandbox.test${path}`, { headers }));

/**
 * An undefined body stays undefined through `JSON.stringify`, so the request is sent without one.
 */
const send = (path: string, body: unknown, headers?: HeadersInit) =>
  sandbox.fetch(
    new Request(`http://sandbox.test${path}`, { method: 'POST', headers, body: JSON.stringify(body) }),
  );

describe('signing in', () => {
  const phone = '13800000002';
  // Requests without this header are answered in Chinese, as most of the expected texts below
  // show.
  const english = { 'Accept-Language': 'en' };

  test('needs a code that was asked for, and refuses in the language of the person', async () => {
    // The awaits run from top to bottom, and the order is part of the test: the first login comes
    // before a code was asked for, the second valid request for a code comes too soon after the
    // first, and the last two logins follow a code that was sent.
    const refusals = [
      [await send('/api/auth/sms/login', { phone, code: SMS_CODE }, english), 401, /^Ask for a new/],
      [await send('/api/auth/sms/send-code', { phone: '12345' }), 400, /^请输入有效/],
      [await send('/api/auth/sms/send-code', { phone }), 200],
      [await send('/api/auth/sms/send-code', { phone }), 429, { code: 'too_frequent', retry_after: 60 }],
      [await send('/api/auth/sms/login', { phone, code: '000000' }), 401, '验证码错误'],
      [await send('/api/auth/sms/login', { phone }), 422, [{ loc: ['body', 'code'] }]],
    ] as const;
    for (const [answer, status, detail] of refusals) {
      expect(answer.status).toBe(status);
      const body: unknown = await answer.json();
      // `toMatchObject` leaves room for the parts not listed, such as the message beside a code or
      // the `msg` of a body error.
      if (detail instanceof RegExp) expect(body).toEqual({ detail: expect.stringMatching(detail) });
      else if (detail) expect(body).toMatchObject({ detail });
    }
    // None of the refused logins may leave a session behind.
    expect(sandbox.world.sessions.size).toBe(0);
  });

  test('opens a session by cookie, header and address, until the person signs out', async () => {
    await send('/api/auth/sms/send-code', { phone });
    const answer = await send('/api/auth/sms/login', { phone, code: SMS_CODE });
    // The part before the first semicolon is the name and value; the cookie's attributes follow
    // it.
    const [cookie = ''] = answer.headers.getSetCookie()[0]?.split(';') ?? [];
    const encoded = cookie.replace('qv_token=', '');
    const token = decodeURIComponent(encoded);
    // Makes sure that the token has characters that need encoding. Otherwise the checks below
    // would pass even if the server forgot to decode.
    expect(encoded).not.toBe(token);

    // A function, because the same three ways are tried again after signing out.
    const ways = () =>
      Promise.all([
        ask('/api/auth/status', { Cookie: cookie }),
        ask('/api/auth/status', { Authorization: `Bearer ${token}` }),
        ask(`/api/auth/status?token=${encoded}`),
      ]).then((answers) => Promise.all(answers.map((each) => each.json())));

    const teacher = { authenticated: true, username: phone, role: 'teacher', real_name: '周文静' };
    expect(await ways()).toMatchObject([teacher, teacher, teacher]);

    // Signing out by header has to end the session for the cookie and the address as well.
    const signOut = await send('/api/auth/logout', undefined, { Authorization: `Bearer ${token}` });
    expect(signOut.headers.get('Set-Cookie')).toMatch(/^qv_token=; Max-Age=0/);
    const nobody = { authenticated: false };
    expect(await ways()).toEqual([nobody, nobody, nobody]);
  });
});

test('only people who are signed in learn what there is', async () => {
  // Puts a session straight into the world, without a code by SMS.
  const token = openSession(sandbox.world, '13912345678');
  // The sign-in check comes before the 404, so a stranger can't tell which routes exist.
  expect((await ask('/api/nothing')).status).toBe(401);
  expect((await ask('/api/nothing', { Authorization: `Bearer ${token}` })).status).toBe(404);
});

test('only pages of this machine may read answers', async () => {
  const allowed = async (Origin: string) =>
    (await ask('/api/auth/config', { Origin })).headers.get('Access-Control-Allow-Origin');
  expect(await allowed('http://localhost:8081')).toBe('http://localhost:8081');
  // Begins like an allowed origin, so it would pass if the pattern weren't anchored at its end.
  expect(await allowed('http://localhost.example.com')).toBeNull();
});

describe('faults', () => {
  const path = '/api/auth/config';

  test('stand in for the answer as often as told, or until cleared', async () => {
    sandbox.fault({ path, status: 503, body: { detail: 'Busy' }, times: 1 });
    const busy = await ask(path);
    expect([busy.status, await busy.json()]).toEqual([503, { detail: 'Busy' }]);
    expect((await ask(path)).status).toBe(200);

    // Limited to GET, which is why the POST to sign out below still succeeds.
    await send('/sandbox/faults', { path: '/api/*', method: 'GET', body: '<html>' });
    expect(await (await ask(path)).text()).toBe('<html>');
    expect((await send('/api/auth/logout', {})).status).toBe(200);
    await sandbox.fetch(new Request('http://sandbox.test/sandbox/faults', { method: 'DELETE' }));
    expect(await (await ask(path)).json()).toMatchObject({ sms_enabled: true });
  });

  test('delay an answer, which a person may stop waiting for', async () => {
    sandbox.fault({ path, delayMs: 60 });
    const start = performance.now();
    expect((await ask(path)).status).toBe(200);
    // Ten milliseconds less than the delay, as timers aren't exact.
    expect(performance.now() - start).toBeGreaterThan(50);

    // The fault has no `times`, so it still holds here: the signal gives up after 5 ms, long
    // before the 60 ms are over.
    const request = new Request(`http://sandbox.test${path}`, { signal: AbortSignal.timeout(5) });
    await expect(sandbox.fetch(request)).rejects.toMatchObject({ name: 'TimeoutError' });
  });
});
