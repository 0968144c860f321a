import { first, list, number, record, requestJson, send, text, type Json } from '@/lib/http';

interface Curfew {
  /** Times of day, such as "22:00". */
  start: string;
  end: string;
}

export interface YouthSettings {
  /** Switched on by the student or a guardian. */
  enabled: boolean;
  /** Imposed by the rules that protect minors. */
  enforced: boolean;
  /** Whether the PIN can change or end it. */
  can_disable: boolean;
  /** False after a forgotten PIN was cleared. */
  has_pin: boolean;
  daily_minutes: number;
  curfew: Curfew;
  remaining_seconds: number | null;
  /** Why the app is closed now: "curfew", "daily_limit" or another reason. Empty while it may be used. */
  lock_reason: string;
  /** The account is exempt from the rules of mainland China. */
  overseas_exempt: boolean;
}

/** What turning youth mode on brings. */
export interface YouthConfig {
  daily_minutes: number | null;
  curfew: Curfew;
  allowed_capabilities: string[];
  limits: YouthLimits;
}

/** The limits by age: up to 15, and 16 and 17. */
export interface YouthLimits {
  youngMinutes: number;
  teenMinutes: number;
  curfewEnabled: boolean;
  curfewStart: string;
  curfewEnd: string;
}

export interface YouthHeartbeatReply {
  /** Whether youth mode is still on. */
  locked: boolean;
  reason: string;
  remaining_seconds: number | null;
  break_due: boolean;
  continuous_seconds: number;
  break_remind_minutes: number;
}

export type YouthAction =
  | { action: 'enable'; pin: string }
  | { action: 'update_pin'; old_pin: string; new_pin: string }
  | { action: 'limits'; daily_minutes: number; pin: string }
  | { action: 'disable'; pin: string };

export const DEFAULT_YOUTH_LIMITS: YouthLimits = {
  youngMinutes: 120,
  teenMinutes: 180,
  curfewEnabled: true,
  curfewStart: '22:00',
  curfewEnd: '06:00',
};

export const isPin = (text: string) => /^\d{4,6}$/.test(text);

/** A request that hangs longer counts as failed, so that the next one can go out. */
const patience = 20_000;

export const youthLocked = (settings: YouthSettings) => settings.enabled || settings.enforced;

/** No answer opens the app unless it says so: what says nothing about the mode counts as a failed request. */
const silent = () => new Error('The server does not tell whether youth mode is on');

export async function getYouthSettings(): Promise<YouthSettings> {
  const settings = record(await requestJson('/api/youth/settings', { waitMs: patience }));
  if (first(settings, 'enabled', 'enforced') === undefined) throw silent();
  return {
    enabled: Boolean(settings.enabled),
    enforced: Boolean(settings.enforced),
    can_disable: settings.can_disable === true,
    has_pin: Boolean(settings.has_pin),
    daily_minutes: number(settings.daily_minutes, DEFAULT_YOUTH_LIMITS.youngMinutes),
    curfew: toCurfew(settings.curfew),
    remaining_seconds: number(settings.remaining_seconds, null),
    lock_reason: text(settings.lock_reason),
    overseas_exempt: settings.overseas_exempt === true,
  };
}

export async function getYouthConfig(): Promise<YouthConfig> {
  const config = record(await requestJson('/api/youth/config'));
  return {
    daily_minutes: number(config.daily_minutes, null),
    curfew: toCurfew(config.curfew),
    allowed_capabilities: list(config.allowed_capabilities).map((name) => text(name)),
    limits: youthLimitSnapshot(config),
  };
}

export function youthLimitSnapshot(config: Json): YouthLimits {
  const limits = record(config.time_limits);
  if (limits.young && limits.teen && limits.curfew) {
    const curfew = record(limits.curfew);
    const { start, end } = toCurfew(curfew);
    return {
      youngMinutes: number(record(limits.young).daily_minutes),
      teenMinutes: number(record(limits.teen).daily_minutes),
      curfewEnabled: curfew.enabled !== false,
      curfewStart: start,
      curfewEnd: end,
    };
  }
  const minutes = number(config.daily_minutes);
  if (!minutes) return DEFAULT_YOUTH_LIMITS;
  const { start, end } = toCurfew(config.curfew);
  return {
    youngMinutes: minutes,
    teenMinutes: minutes,
    curfewEnabled: true,
    curfewStart: start,
    curfewEnd: end,
  };
}

function toCurfew(value: unknown): Curfew {
  const { start, end } = record(value);
  return {
    start: text(start) || DEFAULT_YOUTH_LIMITS.curfewStart,
    end: text(end) || DEFAULT_YOUTH_LIMITS.curfewEnd,
  };
}

export const postYouthAction = (action: YouthAction) => send('/api/youth/settings', { body: action });

export const resetYouthPinBySms = (code: string) => send('/api/youth/pin/reset-sms', { body: { code } });

export const postYouthExemption = (pin: string) => send('/api/youth/curfew/exemption', { body: { pin } });

/** Tells the server how long the app was used, two minutes at the most. */
export async function youthHeartbeat(seconds: number): Promise<YouthHeartbeatReply> {
  const body = { seconds: Math.min(Math.max(Math.round(seconds), 0), 120) };
  const reply = record(await requestJson('/api/youth/usage', { body, waitMs: patience }));
  if (typeof reply.locked !== 'boolean') throw silent();
  return {
    locked: reply.locked,
    reason: text(reply.reason),
    remaining_seconds: number(reply.remaining_seconds, null),
    break_due: reply.break_due === true,
    continuous_seconds: number(reply.continuous_seconds),
    break_remind_minutes: number(reply.break_remind_minutes),
  };
}
