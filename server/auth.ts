import { deleteCookie, getCookie, setCookie } from 'hono/cookie';
import { randomBytes } from 'node:crypto';
import { z } from 'zod';

import type { Person } from './people';
import { inLanguage, readBody, Refusal, type App, type Call, type TextPair } from './requests';
import type { World } from './world';

/** The code in every SMS that the sandbox does not really send. */
export const SMS_CODE = '246810';

/** The one identity token that the sandbox takes for Apple's. */
export const APPLE_IDENTITY_TOKEN = 'sandbox-apple-identity';

const codeLifeMs = 5 * 60_000;
const resendAfterMs = 60_000;
export const sessionCookie = 'qv_token';

export function addAuth(app: App, world: World) {
  app.get('/api/auth/status', (c) => {
    const person = whoAsks(c, world);
    return c.json(person ? { authenticated: true, ...person } : { authenticated: false });
  });

  app.get('/api/auth/config', (c) =>
    c.json({ sms_enabled: true, wechat_enabled: false, registration_enabled: false }),
  );

  app.post('/api/auth/sms/send-code', async (c) => {
    const { phone } = await readBody(c, z.object({ phone: z.string() }));
    if (!/^1[3-9]\d{9}$/.test(phone)) {
      throw new Refusal(400, ['Enter a valid mobile number', '请输入有效的手机号']);
    }
    const waitMs = (world.codesSent.get(phone) ?? 0) + resendAfterMs - Date.now();
    if (waitMs > 0) {
      const text: TextPair = ['Please wait before asking for another code', '验证码发送过于频繁，请稍后再试'];
      throw new Refusal(429, text, { code: 'too_frequent', retry_after: Math.ceil(waitMs / 1000) });
    }
    world.codesSent.set(phone, Date.now());
    return c.json({ ok: true });
  });

  app.post('/api/auth/sms/login', async (c) => {
    const { phone, code } = await readBody(c, z.object({ phone: z.string(), code: z.string() }));
    redeemCode(world, phone, code);
    const newName = inLanguage(c, [`Student ${phone.slice(-4)}`, `同学${phone.slice(-4)}`]);
    keepSession(c, openSession(world, phone, newName));
    return c.json({ ok: true });
  });

  app.post('/api/auth/apple', async (c) => {
    const { identityToken } = await readBody(c, z.object({ identityToken: z.string() }));
    if (identityToken !== APPLE_IDENTITY_TOKEN) {
      throw new Refusal(400, ['Apple did not confirm this sign-in', 'Apple 未能确认此次登录']);
    }
    const token = openSession(world, 'apple_000821', inLanguage(c, ['Apple user', 'Apple 用户']));
    keepSession(c, token);
    return c.json({ ok: true, token });
  });

  app.post('/api/auth/logout', (c) => {
    for (const token of tokensOf(c)) world.sessions.delete(token);
    deleteCookie(c, sessionCookie);
    return c.json({ ok: true });
  });
}

/** A code is good for one use within its time. */
export function redeemCode(world: World, phone: string, code: string) {
  const sentAt = world.codesSent.get(phone);
  if (sentAt === undefined || Date.now() - sentAt > codeLifeMs) {
    throw new Refusal(401, ['Ask for a new verification code first', '请先获取新的验证码']);
  }
  if (code !== SMS_CODE) throw new Refusal(401, ['The verification code is wrong', '验证码错误']);
  world.codesSent.delete(phone);
}

/** Lets only people who are signed in go on. */
export function addSignInCheck(app: App, world: World) {
  app.use(async (c, next) => {
    const person = whoAsks(c, world);
    if (!person) throw new Refusal(401, ['Please sign in', '请先登录']);
    c.set('person', person);
    await next();
  });
}

export function whoAsks(c: Call, world: World): Person | undefined {
  const [token = ''] = tokensOf(c);
  return world.sessions.get(token);
}

/** A header counts before an address, as sockets and media have it, and that before a cookie. */
function tokensOf(c: Call): string[] {
  const bearer = c.req.header('Authorization')?.replace(/^Bearer /, '');
  return [bearer, c.req.query('token'), getCookie(c, sessionCookie)].filter((token) => token !== undefined);
}

/** Whoever has this user name, or a new student. */
export function openAccount(world: World, username: string, newName = username): Person {
  const known = world.people.find((person) => person.username === username);
  if (known) return known;
  const user_id = Math.max(...world.people.map((person) => person.user_id)) + 1;
  const student: Person = { user_id, username, display_name: newName, role: 'student', real_name: '' };
  world.people.push(student);
  return student;
}

/** Signs in whoever has this user name, or a new student, and gives the session token. Tests may start here. */
export function openSession(world: World, username: string, newName?: string): string {
  // The end is there to be encoded in cookies and addresses, and decoded again.
  const token = `${randomBytes(24).toString('base64url')}+/=`;
  world.sessions.set(token, openAccount(world, username, newName));
  return token;
}

export const keepSession = (c: Call, token: string) =>
  setCookie(c, sessionCookie, token, { httpOnly: true, sameSite: 'Lax', maxAge: 30 * 24 * 3600 });
