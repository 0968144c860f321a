import { youthLocked, type YouthHeartbeatReply, type YouthSettings } from './client';

/** What is known of a student's limits, and when the server is to hear or tell more. */
export interface YouthLock {
  /** Whether youth mode is on. Null until the server has said so. */
  isOn: boolean | null;
  settings: YouthSettings | null;
  /** Why the app is closed now. Empty while it may be used. */
  reason: string;
  remainingSeconds: number | null;
  /** The settings have changed on the server, or never arrived. */
  outdated: boolean;
  /** The guardian has allowed some study during this curfew. */
  exempted: boolean;
  /** A rest is due, and the student was told so. */
  breakDue: boolean;
  /** How long the student has learned without a rest, while the reminder of it shows. */
  breakMinutes: number | null;
  /** When the next minute is over, by `performance.now()`, which nobody can set back. Null while nothing is counted. */
  nextAt: number | null;
}

const minute = 60_000;

export const unknownLock: YouthLock = {
  isOn: null,
  settings: null,
  reason: '',
  remainingSeconds: null,
  outdated: true,
  exempted: false,
  breakDue: false,
  breakMinutes: null,
  nextAt: null,
};

/** Minutes count while youth mode is on and the app may be used. */
export const countsMinutes = ({ isOn, reason }: YouthLock): boolean => isOn === true && !reason;

/** The server is being asked. Whatever comes of it, the next try is a minute away. */
export const asking = (lock: YouthLock, now: number): YouthLock => ({ ...lock, nextAt: now + minute });

/** Something has changed the settings: they are read until an answer comes. */
export const changed = (lock: YouthLock, now: number): YouthLock => ({
  ...lock,
  outdated: true,
  nextAt: lock.nextAt ?? now + minute,
});

export function withSettings(lock: YouthLock, settings: YouthSettings, now: number): YouthLock {
  const isOn = youthLocked(settings);
  const next = { ...lock, isOn, settings, remainingSeconds: settings.remaining_seconds, outdated: false };
  // The running minute goes on, or a look at the settings would save the student from it.
  const nextAt = isOn ? (lock.isOn && lock.nextAt) || now + minute : null;
  return closed({ ...next, nextAt }, isOn ? settings.lock_reason : '');
}

export function withUsage(lock: YouthLock, reply: YouthHeartbeatReply): YouthLock {
  const rested = withBreak(lock, reply);
  if (!reply.locked) return closed({ ...rested, isOn: false, nextAt: null }, '');
  return closed({ ...rested, remainingSeconds: reply.remaining_seconds }, reply.reason);
}

/** An exemption ends with the lock that it was given for. */
const closed = (lock: YouthLock, reason: string): YouthLock => ({
  ...lock,
  reason,
  exempted: lock.exempted && reason === lock.reason,
});

/** One reminder for each rest that is due, however often the server repeats it. */
function withBreak(lock: YouthLock, reply: YouthHeartbeatReply): YouthLock {
  if (!reply.break_due || lock.breakDue) return { ...lock, breakDue: reply.break_due };
  const minutes = reply.continuous_seconds / 60 || reply.break_remind_minutes;
  return { ...lock, breakDue: true, breakMinutes: Math.max(1, Math.ceil(minutes)) };
}
