/*
 * Keeps a youth mode record per person in the shared world, and serves the routes that show it,
 * change it and count use against it. Each route of addYouth gets the record from youthOf, which
 * makes it on first need, clears the counters on a new day and returns the stored object, so that
 * handlers change it in place. The settings and usage replies both derive the lock and the time
 * left from that record. checkPin refuses by throwing, so it has to run before the change it
 * guards.
 */
import { z } from 'zod';

import { SMS_CODE } from './auth';
import type { Person } from './people';
import { readBody, Refusal, type App } from './requests';
import type { World } from './world';

export interface Youth {
  /** Switched on with the PIN. */
  enabled: boolean;
  /** Imposed on minors. Only an adult's proof of age ends it. */
  enforced: boolean;
  /**
   * Null until one is set, and again after disabling or a reset by SMS; no PIN that is sent equals
   * null, so checkPin then refuses them all.
   */
  pin: string | null;
  daily_minutes: number;
  curfew: { start: string; end: string };
  /** Seconds of use on `day`, and since the last rest. */
  used: number;
  continuous: number;
  day: string;
  /**
   * Milliseconds since the epoch; the curfew does not apply while Date.now() is below it.
   */
  exemptUntil: number;
  overseas_exempt: boolean;
}

const allowed = ['chat', 'mastery_path', 'keen_solve', 'ask_questions', 'visualize', 'notebook', 'memory'];
const breakAfterMinutes = 45;
const exemptionMs = 30 * 60_000;

const pin = z.string().regex(/^\d{4,6}$/, 'The PIN has 4 to 6 digits');
const actionShape = z.discriminatedUnion('action', [
  z.object({ action: z.literal('enable'), pin }),
  z.object({ action: z.literal('update_pin'), old_pin: pin, new_pin: pin }),
  z.object({ action: z.literal('limits'), daily_minutes: z.int().min(5).max(240), pin }),
  z.object({ action: z.literal('disable'), pin }),
]);

/** The youth mode of a person. Tests may change it. */
export function youthOf(world: World, { user_id }: Pick<Person, 'user_id'>): Youth {
  const day = new Date().toDateString();
  const known = world.youth.get(user_id) ?? {
    enabled: false,
    enforced: false,
    pin: null,
    daily_minutes: 40,
    curfew: { start: '22:00', end: '06:00' },
    used: 0,
    continuous: 0,
    day,
    exemptUntil: 0,
    overseas_exempt: false,
  };
  // Only the counters start again with a new day; PIN, limits and exemption carry over.
  if (known.day !== day) Object.assign(known, { day, used: 0, continuous: 0 });
  world.youth.set(user_id, known);
  return known;
}

/** The minors' notice shows the limits also to people who are not signed in. */
export function addYouthConfig(app: App) {
  // Written out apart from the defaults in youthOf: to keep the two equal, change both.
  app.get('/api/youth/config', (c) =>
    c.json({
      daily_minutes: 40,
      curfew: { start: '22:00', end: '06:00' },
      allowed_capabilities: allowed,
      time_limits: {
        young: { daily_minutes: 60 },
        teen: { daily_minutes: 120 },
        curfew: { enabled: true, start: '22:00', end: '06:00' },
      },
    }),
  );
}

export function addYouth(app: App, world: World) {
  app.get('/api/youth/settings', (c) => {
    const youth = youthOf(world, c.var.person);
    const { enabled, enforced, daily_minutes, curfew, overseas_exempt } = youth;
    return c.json({
      enabled,
      enforced,
      can_disable: enabled && !enforced,
      has_pin: youth.pin !== null,
      daily_minutes,
      curfew,
      remaining_seconds: secondsLeft(youth),
      lock_reason: lockReason(youth),
      overseas_exempt,
    });
  });

  app.post('/api/youth/settings', async (c) => {
    const action = await readBody(c, actionShape);
    const youth = youthOf(world, c.var.person);
    // Stands before the switch, so an enforced mode refuses all four actions, even with the right
    // PIN.
    if (youth.enforced) throw new Refusal(403, ['YOUTH_ENFORCED', 'YOUTH_ENFORCED']);
    switch (action.action) {
      case 'enable':
        // Asks for the PIN and not for enabled: once a reset has cleared it, enabling again sets a
        // new one.
        if (youth.pin !== null) throw new Refusal(409, ['Youth mode is on already', '青少年模式已开启']);
        Object.assign(youth, { enabled: true, pin: action.pin });
        break;
      case 'update_pin':
        checkPin(youth, action.old_pin);
        youth.pin = action.new_pin;
        break;
      case 'limits':
        checkPin(youth, action.pin);
        youth.daily_minutes = action.daily_minutes;
        break;
      case 'disable':
        checkPin(youth, action.pin);
        Object.assign(youth, { enabled: false, pin: null });
    }
    return c.json({ ok: true });
  });

  app.post('/api/youth/pin/reset-sms', async (c) => {
    const { code } = await readBody(c, z.object({ code: z.string() }));
    if (code !== SMS_CODE) throw new Refusal(400, ['The verification code is wrong', '验证码错误']);
    youthOf(world, c.var.person).pin = null;
    return c.json({ ok: true });
  });

  app.post('/api/youth/curfew/exemption', async (c) => {
    const youth = youthOf(world, c.var.person);
    checkPin(youth, (await readBody(c, z.object({ pin }))).pin);
    youth.exemptUntil = Date.now() + exemptionMs;
    return c.json({ ok: true });
  });

  app.post('/api/youth/usage', async (c) => {
    const { seconds } = await readBody(c, z.object({ seconds: z.int().min(0).max(120) }));
    const youth = youthOf(world, c.var.person);
    youth.used += seconds;
    youth.continuous += seconds;
    const isBreakDue = youth.continuous >= breakAfterMinutes * 60;
    const reply = {
      locked: youth.enabled || youth.enforced,
      reason: lockReason(youth),
      remaining_seconds: secondsLeft(youth),
      break_due: isBreakDue,
      continuous_seconds: youth.continuous,
      break_remind_minutes: breakAfterMinutes,
    };
    // Comes after the reply is built. With 2650 seconds counted, a report of 60 gives 2710, past
    // the 2700 of 45 minutes; the reply still carries 2710, and the next count starts from 0.
    if (isBreakDue) youth.continuous = 0;
    return c.json(reply);
  });
}

/**
 * With 40 minutes allowed and 2340 seconds used, 60 are left; use beyond the limit gives 0.
 */
const secondsLeft = (youth: Youth) => Math.max(0, youth.daily_minutes * 60 - youth.used);

function lockReason(youth: Youth): '' | 'curfew' | 'daily_limit' {
  if (!youth.enabled && !youth.enforced) return '';
  // The curfew comes first, so it is the reason given even when the daily limit is spent too. An
  // exemption lifts the curfew alone.
  if (isWithin(youth.curfew) && Date.now() >= youth.exemptUntil) return 'curfew';
  return secondsLeft(youth) > 0 ? '' : 'daily_limit';
}

/** Whether the clock of this machine stands between the two times, also across midnight. */
function isWithin({ start, end }: Youth['curfew']): boolean {
  // Zero-padded HH:MM on both sides, so comparing text compares times. From 22:00 to 06:00, 23:15
  // passes by the start, 05:59 by the end, and 06:00 by neither.
  const now = new Date().toTimeString().slice(0, 5);
  return start <= end ? start <= now && now < end : start <= now || now < end;
}

function checkPin(youth: Youth, given: string) {
  if (youth.pin !== given) throw new Refusal(403, ['The PIN is wrong', 'PIN 错误']);
}
