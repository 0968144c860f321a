/*
 * Reports and records whether a person has proved their name and age. The stored name doubles as
 * the sign of being verified, and the youth record holds whether the limits are enforced.
 */
import { z } from 'zod';

import { readBody, Refusal, type App } from './requests';
import type { World } from './world';
import { youthOf } from './youth';

const proofShape = z.object({
  name: z.string().min(2).max(32),
  id_number: z.string().regex(/^\d{17}[\dX]$/, 'The ID number has 18 digits'),
  consent: z.literal(true, 'Consent is needed'),
});

/** Takes any name with an ID number that holds a real birthday, and keeps the name and whether the person is a minor. */
export function addIdentity(app: App, world: World) {
  app.get('/api/auth/realname', (c) => {
    const { real_name } = c.var.person;
    const { enabled, enforced, overseas_exempt } = youthOf(world, c.var.person);
    // An empty name means not verified, so the mask and the minor flag are null. A name of three
    // characters shows the first and two stars.
    return c.json({
      verified: real_name !== '',
      masked_name: real_name ? real_name.slice(0, 1) + '*'.repeat(real_name.length - 1) : null,
      is_minor: real_name ? enforced : null,
      youth_locked: enabled || enforced,
      can_reverify: enforced,
      overseas_exempt,
    });
  });

  app.post('/api/auth/realname', async (c) => {
    const { person } = c.var;
    const { name, id_number } = await readBody(c, proofShape);
    const youth = youthOf(world, person);
    // A verified adult is refused, while a minor may prove their identity again.
    if (person.real_name && !youth.enforced) {
      throw new Refusal(409, ['This account is verified already', '该账号已完成实名认证']);
    }
    // Skips six digits and joins the next eight as year, month and day; slice(1) drops the full
    // match. A month of 13 makes Date.parse give NaN.
    const birthday = /^\d{6}(\d{4})(\d{2})(\d{2})/.exec(id_number)?.slice(1).join('-') ?? '';
    if (Number.isNaN(Date.parse(birthday))) {
      throw new Refusal(400, ['The name and the ID number do not match', '姓名与身份证号不匹配']);
    }
    person.real_name = name;
    youth.enforced = isMinor(new Date(birthday));
    return c.json({ ok: true });
  });
}

function isMinor(birthday: Date): boolean {
  // Works on a copy, because setFullYear changes the date it is called on. Someone one day short
  // of 18 still counts as a minor.
  const grownUp = new Date(birthday);
  grownUp.setFullYear(birthday.getFullYear() + 18);
  return grownUp.getTime() > Date.now();
}
