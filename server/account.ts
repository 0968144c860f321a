import { z } from 'zod';

import { APPLE_IDENTITY_TOKEN, keepSession, openAccount, openSession, redeemCode, whoAsks } from './auth';
import type { Person } from './people';
import { readBody, Refusal, type App } from './requests';
import type { World } from './world';

/** By what a person can prove to be who they are. */
export interface Account {
  phone: string | null;
  password: string | null;
  has_wechat: boolean;
}

/** The account of a person. Tests may change it. */
export function accountOf(world: World, { user_id, username }: Person): Account {
  const known = world.accounts.get(user_id) ?? {
    phone: isPhone(username) ? username : null,
    password: null,
    has_wechat: username.startsWith('wx_'),
  };
  world.accounts.set(user_id, known);
  return known;
}

const isPhone = (username: string) => /^1\d{10}$/.test(username);
const newPassword = z.string().min(8, 'The password has at least 8 characters');

/** For people who are not signed in yet. */
export function addRegistration(app: App, world: World) {
  app.post('/api/auth/register', async (c) => {
    const { username, password } = await readBody(
      c,
      z.object({ username: z.string().min(1), password: newPassword }),
    );
    if (world.people.some((person) => person.username === username)) {
      throw new Refusal(409, ['This user name is taken', '该用户名已被使用']);
    }
    accountOf(world, openAccount(world, username)).password = password;
    keepSession(c, openSession(world, username));
    return c.json({ ok: true });
  });

  /** The token of a sign-in that still needs a phone comes as the bearer. */
  app.post('/api/auth/bind-phone', async (c) => {
    const { phone, code } = await readBody(c, z.object({ phone: z.string(), code: z.string() }));
    const person = whoAsks(c, world);
    if (!person) throw new Refusal(401, ['This sign-in has expired', '本次登录已过期，请重新登录']);
    redeemCode(world, phone, code);
    accountOf(world, person).phone = phone;
    keepSession(c, openSession(world, person.username));
    return c.json({ ok: true });
  });
}

export function addAccount(app: App, world: World) {
  const endSessions = ({ user_id }: Person) => {
    for (const [token, person] of world.sessions)
      if (person.user_id === user_id) world.sessions.delete(token);
  };

  app.get('/api/auth/account-status', (c) => {
    const { phone, password, has_wechat } = accountOf(world, c.var.person);
    return c.json({ phone, has_password: password !== null, has_wechat });
  });

  app.put('/api/auth/profile', async (c) => {
    const { display_name } = await readBody(c, z.object({ display_name: z.string().max(32) }));
    c.var.person.display_name = display_name;
    return c.json({ ok: true });
  });

  app.post('/api/auth/change-password', async (c) => {
    const { person } = c.var;
    const { old_password, new_password } = await readBody(
      c,
      z.object({ old_password: z.string(), new_password: newPassword }),
    );
    const account = accountOf(world, person);
    if (old_password !== (account.password ?? '')) {
      throw new Refusal(401, ['The current password is wrong', '当前密码错误']);
    }
    account.password = new_password;
    endSessions(person);
    return c.json({ ok: true });
  });

  app.post('/api/auth/change-phone', async (c) => {
    const { person } = c.var;
    const { new_phone, new_code } = await readBody(
      c,
      z.object({ new_phone: z.string(), new_code: z.string() }),
    );
    if (world.people.some((other) => accountOf(world, other).phone === new_phone)) {
      throw new Refusal(409, ['This number belongs to another account', '该手机号已绑定其他账号']);
    }
    redeemCode(world, new_phone, new_code);
    accountOf(world, person).phone = new_phone;
    if (isPhone(person.username)) person.username = new_phone;
    return c.json({ ok: true });
  });

  app.post('/api/auth/unbind-wechat', (c) => {
    accountOf(world, c.var.person).has_wechat = false;
    return c.json({ ok: true });
  });

  app.delete('/api/auth/account', async (c) => {
    const { person } = c.var;
    const proof = await readBody(
      c,
      z.union([z.object({ password: z.string().min(1) }), z.object({ identityToken: z.string() })]),
    );
    const proven =
      'password' in proof
        ? proof.password === accountOf(world, person).password
        : proof.identityToken === APPLE_IDENTITY_TOKEN && person.username.startsWith('apple_');
    if (!proven) throw new Refusal(401, ['This could not be verified', '身份验证失败']);
    endSessions(person);
    world.people = world.people.filter((other) => other !== person);
    return c.json({ ok: true });
  });
}
